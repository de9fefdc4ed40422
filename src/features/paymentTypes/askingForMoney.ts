import { perStore } from '@/core/store/holder';
import { createRunGuard } from '@/core/utils/runGuard';

/**
 * Whoever asks somebody else for money, or to give it back, does so in here, from the press until it is booked: card
 * terminals, hotels, gift cards. It lets one through at a time and answers the others with nothing, also those that ask
 * from within; what needs nobody else's word, such as cash, goes its own way.
 *
 *   const result = await askingForMoney().run(() => dispatch(chargeRoom(order)));
 */
export const askingForMoney = perStore(createRunGuard);

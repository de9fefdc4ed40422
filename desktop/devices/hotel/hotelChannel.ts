import { connect } from 'node:net';
import { exchangeHotellinxMessage, toHotellinxErrorData } from '../../../src/core/platform/hotellinxExchange';
import type { Host } from '../../host';

/** The hotel's own system on the shop's network. Once it may have been asked, the answer always says so. */
export function answerHotelRequests({ table }: Pick<Host, 'table'>): void {
  table.handle('hardware:hotellinx:exchange', ([request]) =>
    exchangeHotellinxMessage(request, connect).then(
      (data) => ({ success: true as const, data }),
      (error) => ({ success: false as const, error: toHotellinxErrorData(error) }),
    ),
  );
}

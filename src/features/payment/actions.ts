export const closePayment = () => ({ type: 'Payment/CLOSE' }) as const;

/** Until a hotel or a gift card service has answered, the payment can't be left. */
export const setRoomChargePending = (pending: boolean) =>
  ({ type: 'Payment/SET_ROOM_CHARGE_PENDING', pending }) as const;

export const hotelPay = {
  title: 'Room charge',
  hotel: 'Hotel',
  roomNumber: 'Room number',
} as const;

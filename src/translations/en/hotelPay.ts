export const hotelPay = {
  title: 'Title',
  hotel: 'Hotel',
  roomNumber: 'Room number',
} as const;

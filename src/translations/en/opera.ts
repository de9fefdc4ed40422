export const opera = {
  searchByRoomNo: 'Search by room no',
  searchByLastName: 'Search by last name',
  searchByRoomOrName: 'Search by room or name',
  noRoomsFound: 'No rooms found',
  reservationSearchHint: 'Reservation search hint',
} as const;

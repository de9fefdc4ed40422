/**
 * Search texts for hotel rooms and reservations. The 5 in reservationSearchHint is plain text, so
 * it does not follow a change of the search limit.
 */
export const opera = {
  searchByRoomNo: 'Room number',
  searchByLastName: 'Last name',
  searchByRoomOrName: 'Room or name',
  noRoomsFound: 'No rooms found',
  reservationSearchHint: 'Only 5 reservations are shown. Type more if yours is missing.',
} as const;

/**
 * Holds one English country name, with its number, 233, in the key.
 */
export const countries = { countryName233: 'Estonia' } as const;

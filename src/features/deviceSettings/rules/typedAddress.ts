/** The address that was meant: some numeric keypads offer only a comma, and what is pasted may bring blanks along. */
export const typedAddress = (text: string): string => text.replaceAll(',', '.').replace(/\s/g, '');

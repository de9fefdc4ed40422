const natural = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** As people count their tables: 2 before 10, whatever the case, the accents and the blanks around. */
export const byTableName = (a: string, b: string): number => natural.compare(a.trim(), b.trim());

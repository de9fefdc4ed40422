/** Types of this number and above are the company's own. */
export const FIRST_OWN_TYPE = 100;

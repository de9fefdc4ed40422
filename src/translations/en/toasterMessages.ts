export const toasterMessages = {
  rowDeletedSuccess: 'Row deleted success',
  rowDeletedFail: 'Row deleted fail',
} as const;

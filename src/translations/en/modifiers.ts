export const modifiers = {
  modalTitle: 'Modal title',
  minLimit: 'Min limit %{minLimit}',
  maxLimit: 'Max limit %{maxLimit}',
  enterCustomNote: 'Enter custom note',
  changeSideDishes: 'Change side dishes',
  addSideDishes: 'Add side dishes',
} as const;

export const modifiers = {
  modalTitle: 'Choose options',
  minLimit: 'Min %{minLimit} ',
  maxLimit: 'Max %{maxLimit}',
  enterCustomNote: 'Your own text: ',
  changeSideDishes: 'Change side dishes',
  addSideDishes: 'Add side dishes',
} as const;

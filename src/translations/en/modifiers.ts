/**
 * Texts for choosing a product's options. The space that ends minLimit keeps 'Min 1 ' apart from
 * any text set after it.
 */
export const modifiers = {
  modalTitle: 'Select options',
  minLimit: 'Min %{minLimit} ',
  maxLimit: 'Max %{maxLimit}',
  enterCustomNote: 'Your own text: ',
  changeSideDishes: 'Change side dishes',
  addSideDishes: 'Add side dishes',
} as const;

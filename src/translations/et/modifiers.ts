import type { FinishedTranslation } from '../key';

export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'Vali lisavalikud',
  minLimit: 'Min %{minLimit} ',
  maxLimit: 'Max %{maxLimit}',
  enterCustomNote: 'Oma tekst: ',
  changeSideDishes: 'Muuda lisandeid',
  addSideDishes: 'Lisa lisandeid',
};

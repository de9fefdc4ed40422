import type { Area } from '../stops';

export const actions: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    shift: (visitor) => visitor.open('Actions', 'Shift'),
    cashIn: (visitor) => visitor.press('Cash in'),
    cashOut: async (visitor) => {
      await visitor.open('Actions', 'Shift');
      await visitor.press('Cash out');
    },
    endPosShift: async (visitor) => {
      await visitor.open('Actions', 'Shift');
      await visitor.press('End POS shift');
    },
    history: async (visitor) => {
      await visitor.openPayment('Cash');
      await visitor.press('Confirm');
      await visitor.dialog.getByRole('button', { name: 'Confirm' }).click();
      await visitor.open('Actions', 'Invoice history');
    },
    historyFilter: (visitor) => visitor.press('Filter'),
    cardTerminal: (visitor) => visitor.open('Actions', 'Card terminal'),
    reports: (visitor) => visitor.open('Actions', 'Reports'),
    paymentTypes: (visitor) => visitor.text('POS payment types').click(),
    posPause: (visitor) => visitor.open('Actions', 'POS pause'),
    writeOff: (visitor) => visitor.open('Actions', 'Write-off'),
    writeOffRow: (visitor) => visitor.press('Add row'),
  },
};

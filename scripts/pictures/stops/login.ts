/*
 * Goes from the freshly loaded till through log-in, the start of a shift and log-out; each stop
 * presses on from the screen before it, so their order must stay.
 */
import type { Area } from '../stops';

export const login: Area = {
  begin: async () => {},
  stops: {
    activation: async () => {},
    users: (visitor) => visitor.bind(),
    password: (visitor) => visitor.press('Ada Lindqvist'),
    wrongPassword: (visitor) => visitor.type('0000'),
    shiftStart: async (visitor) => {
      await visitor.comeIn();
      await visitor.button('Start shift').waitFor();
    },
    shiftStartQuestion: (visitor) => visitor.press('100 €', 'Start shift'),
    shiftStarted: (visitor) => visitor.press('Yes'),
    logOut: (visitor) => visitor.press('Log out'),
  },
};

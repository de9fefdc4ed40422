/*
 * Shows messages by handing their keys straight to the page, and then what the till looks like
 * without its office. The outage made by the offline stop is never lifted, and the two stops after
 * it rely on that.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

type Message = [key: string, values?: Record<string, string>];

/**
 * The function is run inside the page, so type and messages travel as one argument; "as const"
 * keeps them a pair for the type checker. Several messages are told in one go and can stand
 * together.
 */
const tell = (visitor: Visitor, type: 'success' | 'warning' | 'error', ...messages: Message[]): Promise<void> =>
  visitor.page.evaluate(
    ([type, messages]) => {
      for (const [key, values] of messages) globalThis.pictures.tell(key, type, values);
    },
    [type, messages] as const,
  );

const invoiceNo = '1000001';

/** What nobody asks for: messages, questions and outages. */
export const notices: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    errors: (visitor) =>
      tell(
        visitor,
        'error',
        ['labels.webOrders.mayNotBeCooked', { invoiceNo, pos: 'Bar' }],
        ['labels.receipts.orderNotBuilt', { invoiceNo }],
        ['labels.posPause.saveFailed'],
      ),
    warnings: async (visitor) => {
      await visitor.startAgain();
      await tell(visitor, 'warning', ['labels.inactivityWarning', { seconds: '7' }]);
      await tell(visitor, 'success', ['labels.posPause.pauseRemoved']);
    },
    offline: async (visitor) => {
      await visitor.startAgain();
      const { office } = visitor.till;
      // The empty pattern fits every request. The hub is turned off separately, and the wait ends
      // when the till has noticed.
      office.disturbances.add(/^/, { kind: 'cutBefore' });
      office.hub.turn(false);
      await visitor.until(() => !globalThis.till.state().offline.online);
    },
    clientsOffline: (visitor) => visitor.openFunction('Clients'),
    reportsOffline: async (visitor) => {
      await visitor.open('Actions', 'Reports');
      // No text is waited for here, so the screen just gets a second to settle.
      await visitor.page.waitForTimeout(1000);
    },
  },
};

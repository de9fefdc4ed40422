import type { BackOffice } from '../backOffice';
import type { Course } from '../cardGuest';
import { entryKey, GENERAL } from '../routes/configuration';
import type { Device } from '../routes/devices';

/** The demo's guests pay by card on this machine: whoever runs it listens there. */
export const CARD_TERMINAL_PORT = 4445;
/** On which a terminal tells how far it is. */
export const CARD_TERMINAL_LOG_PORT = 5551;

const CARD_TERMINAL = 27;

/** What happens to sums that end with these cents, so that anybody can see what the till does then. */
const courses: Readonly<Record<number, { course: Course; says: string }>> = {
  51: { course: { declines: true }, says: 'the bank declines the card' },
  52: { course: { takes: 20_000 }, says: 'the guest takes 20 seconds, and can be cancelled' },
  53: { course: { answerLost: true }, says: 'the card is charged, and the connection breaks before the answer' },
  54: { course: { requestLost: true }, says: 'the connection breaks, and nobody knows' },
};

export const courseOfSum = (cents: number): Course => courses[cents % 100]?.course ?? { takes: 1500 };

export const describeCourses = (): string[] =>
  Object.entries(courses).map(([cents, { says }]) => `  x.${cents}  ${says}`);

type Office = Pick<BackOffice, 'tables'>;

/** Gives a till a device, unless it has one of that model. */
export function plugIn({ tables }: Office, cashpointId: number, deviceId: number, fields: Partial<Device>): void {
  const isThere = tables.all('devices').some((each) => each.cashpointId === cashpointId && each.deviceId === deviceId);
  const rowId = tables.nextKey('devices');
  if (!isThere) tables.put('devices', rowId, { rowId, cashpointId, deviceId, ...fields });
}

/** These tills take cards on a terminal, in the place of a cashier who types what another device has taken. */
export function plugInCardTerminal(
  office: Office,
  tcpport = CARD_TERMINAL_PORT,
  cashpointIds: readonly number[] = [1, 2],
): void {
  const { tables } = office;
  const path = 'PaymentTypes/Availability';
  const flags = tables.get('fixedAnswers', path)?.data;
  tables.put('fixedAnswers', path, { path, data: { ...(flags as object), enableFakeEMV: false } });
  const entry = { section: GENERAL, keyword: 'enableFakeEMV', intValue: 0 };
  tables.put('configuration', entryKey(entry), entry);
  for (const cashpointId of cashpointIds) {
    plugIn(office, cashpointId, CARD_TERMINAL, { port: 'TCP', ip: '127.0.0.1', tcpport });
  }
}

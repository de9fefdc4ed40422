/*
 * Sets up two more card terminals: one paired with the terrace's till and one in the shop that is
 * reached through a cloud. Both end in `plugIn`, which gets the till, a device number and the
 * connection details. The shop's terminal takes its address from the cloud's list of connected
 * terminals.
 */
import type { BackOffice } from '../backOffice';
import { PAIRED_TILL } from '../linkTerminal';
import { terminalCloud } from '../terminalCloud';
import { courseOfSum, plugIn } from './cardTerminal';
import { SHOP_COUNTER, TERRACE } from './places';

const CLOUD_TERMINAL = 71;
const PAIRED_TERMINAL = 73;

type Office = Pick<BackOffice, 'tables'>;

/** The terrace's till is paired with a terminal on this machine. */
export function plugInLinkTerminal(office: Office): void {
  plugIn(office, TERRACE, PAIRED_TERMINAL, {
    port: 'TCP',
    ip: '127.0.0.1',
    deviceInfo: JSON.stringify(PAIRED_TILL),
  });
}

/** The company has terminals that hang on their maker's cloud, which the back office reaches. */
export function connectTerminalCloud({ tables }: Office): void {
  const path = 'Adyen/Config';
  // Spread first below, so settings that aren't named there are kept.
  const known = tables.get('fixedAnswers', path)?.data as object;
  tables.put('fixedAnswers', path, {
    path,
    data: { ...known, account: 'TernAndThistle', secretExists: true, enableTapToPay: true },
  });
  for (const salepoint of tables.all('salepoints')) {
    // Made from the salepoint's id, so salepoint 1 gets "store-1"; its other attributes stay.
    const adyenStoreReference = { textValue: `store-${salepoint.salePointId}` };
    const attributes = { ...salepoint.attributes, adyenStoreReference };
    tables.put('salepoints', salepoint.salePointId, { ...salepoint, attributes });
  }
  terminalCloud(tables).courseOf = courseOfSum;
}

/** One of them stands in the shop. */
export function plugInCloudTerminal(office: Office): void {
  connectTerminalCloud(office);
  const [ip = ''] = terminalCloud(office.tables).connected;
  // The address is split at its dashes: the first part is taken as the model and the second as the
  // serial number.
  const [modelName, serialNumber] = ip.split('-');
  const apiAddress = 'https://device-api-test.adyen.com/v1/merchants/{merchantId}';
  const deviceInfo = JSON.stringify({ modelName, serialNumber, apiAddress });
  plugIn(office, SHOP_COUNTER, CLOUD_TERMINAL, { port: 'SDK', ip, deviceInfo });
}

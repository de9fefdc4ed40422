// The till on this machine, with a restaurant of its own to work for.
import { spawn, spawnSync } from 'node:child_process';
import { appendFileSync, mkdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { startCardTerminal } from '../backoffice/cardTerminal';
import {
  CARD_TERMINAL_LOG_PORT,
  CARD_TERMINAL_PORT,
  courseOfSum,
  describeCourses,
  plugInCardTerminal,
} from '../backoffice/demo/cardTerminal';
import { letCooksWork } from '../backoffice/demo/cooks';
import { administrator } from '../backoffice/demo/demo';
import { BAR_PRINTER_PORT, KITCHEN_PRINTER_PORT, RECEIPT_PRINTER_PORT } from '../backoffice/demo/devices';
import { coursesOfCharges, describeHotel, guestsOfRoom, HOTEL_PORT, openHotel } from '../backoffice/demo/hotel';
import { plugInCloudTerminal, plugInLinkTerminal } from '../backoffice/demo/otherTerminals';
import { letGuestsPayByPhone } from '../backoffice/demo/phonePayments';
import { BAR, TERRACE } from '../backoffice/demo/places';
import { takeOrdersInAdvance } from '../backoffice/demo/saleOrders';
import { people } from '../backoffice/demo/staff';
import { letGuestsOrder, openWebShop } from '../backoffice/demo/webGuests';
import { startHotel } from '../backoffice/hotel';
import { LINK_PORT, startLinkTerminal } from '../backoffice/linkTerminal';
import { paperText } from '../backoffice/paper';
import { startPrinter } from '../backoffice/printer';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { needBrowser } from './browser';
import { startDemoScale } from './demoScale';
import { servePage } from './servePage';

/** Fixed, so that a browser finds the till's data again: it belongs to the address. */
const OFFICE_PORT = 4620;
const PAGE_PORT = 4621;

const folder = resolve('.data');

const hasDisplay = (): boolean =>
  process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

function build(): void {
  console.log('Building the till ...');
  const { status, stdout, stderr } = spawnSync('npm', ['run', 'build'], {
    encoding: 'utf8',
    shell: process.platform === 'win32',
  });
  if (status !== 0) throw new Error(`The till could not be built\n${stdout}${stderr}`);
}

/** Where the till looks for printers; one stands there that nobody has set up yet. */
const NETWORK = '127.0.0.9/255.255.255.240';
const NEW_PRINTER = { host: '127.0.0.2', name: '_Demo\0_Printer 80\0' };

const printers = { receipts: RECEIPT_PRINTER_PORT, kitchen: KITCHEN_PRINTER_PORT, bar: BAR_PRINTER_PORT };

/** Keeps what the demo's printers print, as text. */
async function startPrinters(): Promise<void> {
  mkdirSync(`${folder}/printed`, { recursive: true });
  const keepAs = (name: string) => (job: Buffer) =>
    appendFileSync(`${folder}/printed/${name}.txt`, `${paperText(job)}\n`);
  await startPrinter(RECEIPT_PRINTER_PORT, keepAs('new'), NEW_PRINTER).catch(() => {});
  for (const [name, port] of Object.entries(printers)) {
    await startPrinter(port, keepAs(name)).catch(() =>
      console.log(`Port ${port} is taken: the demo's printer "${name}" prints nothing.`),
    );
  }
}

/** Made-up terminals, at which guests pay by card: each till has one of another kind. */
async function startTerminals(office: RunningBackOffice): Promise<void> {
  const onPrinted = (paper: string) => appendFileSync(`${folder}/printed/terminal.txt`, `${paper}\n`);
  const isPaired = await startLinkTerminal({ courseOf: courseOfSum, onPrinted }).then(
    () => true,
    () => false,
  );
  if (isPaired) plugInLinkTerminal(office);
  plugInCardTerminal(office, CARD_TERMINAL_PORT, isPaired ? [BAR] : [BAR, TERRACE]);
  plugInCloudTerminal(office);
  await startCardTerminal({
    port: CARD_TERMINAL_PORT,
    logPort: CARD_TERMINAL_LOG_PORT,
    courseOf: courseOfSum,
    onPrinted,
  }).catch(() => console.log(`Port ${CARD_TERMINAL_PORT} is taken: the demo's card terminal is off.`));
}

/** Bills go on the rooms of a made-up hotel. */
async function startRooms(office: RunningBackOffice): Promise<void> {
  openHotel(office);
  await startHotel({
    port: HOTEL_PORT,
    guestsOf: guestsOfRoom,
    courseOf: coursesOfCharges(),
  }).catch(() => console.log(`Port ${HOTEL_PORT} is taken: the demo's hotel doesn't answer.`));
}

function explain(office: RunningBackOffice): void {
  const free = office.tables.all('cashpoints').filter(({ posDeviceId }) => !posDeviceId);
  const codes = free.map(({ activationCode, cashpointName }) => {
    return `  ${activationCode.replace(/(\d{4})(?=\d)/g, '$1-')}  ${cashpointName}`;
  });
  const staff = people.filter(({ isHidden, hasLeft, group }) => !isHidden && !hasLeft && group < 4);
  const groups = ['', 'waiter', 'manager', 'trainee'];
  const languages = new Intl.DisplayNames('en', { type: 'language' });
  const places = ({ salepointIds }: (typeof people)[number]) =>
    salepointIds.map((id) => office.tables.get('salepoints', id)?.salePointName).join(', ');
  const binding = codes.length > 0 ? ['To bind the till, type an activation code:', ...codes] : [];
  const support = people.find(({ isHidden }) => isHidden);
  const lines = [
    '',
    ...binding,
    `${codes.length > 0 ? 'Or log' : 'To bind another till, log'} in as "${administrator.clientId}" with the password "${administrator.clientSecret}".`,
    '',
    'Then these can log in:',
    ...staff.map((person) => {
      const { name, password, group, languageCode } = person;
      const language = languageCode ? `, in ${languages.of(languageCode)}` : '';
      return `  ${name.padEnd(16)} ${password}  ${groups[group]?.padEnd(8)} ${places(person)}${language}`;
    }),
    `${support?.name} ("${support?.password}") looks after the till, and shows when its logo is held for 3 seconds.`,
    '',
    'Cards are paid at made-up terminals, which approve them. Of sums that end like these',
    ...describeCourses(),
    'Codes for phones are paid after a few seconds.',
    '',
    ...describeHotel(),
    '',
    `The back office answers at ${office.address} and keeps its data in .data/backoffice.`,
    'What the demo prints is in .data/printed. Ctrl+C ends it all.',
  ];
  console.log(lines.join('\n'));
}

const browser = hasDisplay() ? needBrowser() : undefined;
build();
const office = await startBackOffice({ folder: `${folder}/backoffice`, port: OFFICE_PORT }).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${OFFICE_PORT} is taken. Is the till running already?`);
  process.exit(1);
});
await startPrinters();
await startTerminals(office);
await startRooms(office);
openWebShop(office);
letGuestsOrder(office);
takeOrdersInAdvance(office);
letCooksWork(office);
letGuestsPayByPhone(office);
explain(office);

if (browser) {
  const environment = {
    ...process.env,
    TILL_COM_PORTS: startDemoScale(office, `${folder}/ports`),
    TILL_NETWORK: NETWORK,
    TILL_API: office.address,
    TILL_BUSINESS_REGISTER: office.address.slice(0, -1),
    TILL_BROWSER: browser,
    TILL_USER_DATA: `${folder}/till`,
  };
  const till = spawn(process.execPath, ['dist/host/main.mjs'], { stdio: 'inherit', env: environment });
  till.on('close', (code) => process.exit(code ?? 0));
} else {
  const { address } = await servePage({
    api: office.address,
    businessRegister: office.address.slice(0, -1),
    port: PAGE_PORT,
    devices: [...Object.values(printers), CARD_TERMINAL_PORT, CARD_TERMINAL_LOG_PORT, LINK_PORT, HOTEL_PORT],
  });
  console.log(`\nThere is no display here. Open the till in any browser on this machine: ${address}`);
}

// An identity card in a virtual reader, read through the system's real smart-card service: node scripts/run.mjs idCards
import { strict as assert } from 'node:assert';
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { identityCard, insertCard } from '../backoffice/idCard';
import { IdCardReader } from '../desktop/devices/readers/idCardReader';

const DRIVER = '/usr/lib/pcsc/drivers/serial/libifdvpcd.so';
const PORT = 35_963;

if (!existsSync(DRIVER)) {
  console.error('This needs a Debian machine with the packages pcscd and vsmartcard-vpcd.');
  process.exit(1);
}

const folder = mkdtempSync(join(tmpdir(), 'readers-'));
/**
 * The driver's channel in hexadecimal, 0x8c7b for 35963; `insertCard` gets the same port as a
 * number.
 */
const line = `0x${PORT.toString(16)}`;
writeFileSync(
  join(folder, 'virtual'),
  `FRIENDLYNAME "OMNIKEY (virtual)"\nDEVICENAME /dev/null:${line}\nLIBPATH ${DRIVER}\nCHANNELID ${line}\n`,
);
const service = spawn('pcscd', ['--foreground', '--critical', '--config', folder], { stdio: 'inherit' });
const heard: string[] = [];
const reader = new IdCardReader({ send: (event, payload) => void heard.push(`${event} ${JSON.stringify(payload)}`) });
const mari = {
  lastName: 'MÄNNIK',
  firstName: 'MARI-LIIS',
  sex: 'F',
  citizenship: 'EST',
  birthDate: '05.11.1984',
  identificationCode: '48411050291',
  card: 'AB0123456',
};

try {
  // The service runs as a process of its own and needs a moment before the reader can find it.
  await wait(1000);
  await reader.start();
  assert.equal(reader.status.readerConnected, true);
  // The second card differs in name and number, so data kept from the first would be noticed.
  for (const firstName of ['MARI-LIIS', 'JAAN']) {
    const takeOut = insertCard(PORT, identityCard({ ...mari, firstName, card: firstName }));
    await wait(2500);
    // The card holds the date as 05.11.1984, the reader gives it as 1984-11-05.
    assert.deepEqual(await reader.readCard(), { ...mari, firstName, card: firstName, birthDate: '1984-11-05' });
    takeOut();
    await wait(1500);
    // Once a card is out, its data must not be given again.
    await assert.rejects(reader.readCard(), /Card is not connected/);
  }
  // One event for each card put in: a repeated one would fail here as a missing one does.
  assert.equal(heard.filter((event) => event.includes('cardRead')).length, 2);
  console.log('Two cards were read, taken out and forgotten.');
} finally {
  // The reader stops while its service still runs, and the service's folder goes last.
  await reader.stop();
  service.kill();
  rmSync(folder, { recursive: true });
}

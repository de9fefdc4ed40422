import type { PosConfigEntry } from '@/features/config/types';
import type { Call, Routes } from '../call';
import { list, Refusal, record, text } from '../call';
import { changed } from '../changes';

/** The sections of the configuration; the tills' own settings have these two, all others are paths of names. */
export const GENERAL = 'General';
export const POS = 'POS';

export interface ConfigEntry extends PosConfigEntry {
  section: string;
  keyword: string;
  /** Set for one cashpoint alone: it goes before the company's entry. */
  cashpointId?: number;
}

declare module '../tables' {
  interface TableRows {
    configuration: ConfigEntry;
    modules: { moduleId: number; active: boolean };
    countries: { id: number; countryCode: string; countryCodeNum: number; name: string; label: string };
    /** Pictures and films, as base64, by the path of their setting. */
    files: { path: string; fileData: string };
    /** Requests that are always answered with one and the same value, by their path. */
    fixedAnswers: { path: string; data: unknown };
  }
}

export const entryKey = ({ section, keyword, cashpointId = 0 }: ConfigEntry): string =>
  `${section}/${keyword.toLowerCase()}/${cashpointId}`;

function entriesOf({ tables, cashpointId }: Pick<Call, 'tables' | 'cashpointId'>, section: string): ConfigEntry[] {
  const entries = new Map<string, ConfigEntry>();
  for (const entry of tables.all('configuration')) {
    if (entry.section !== section || (entry.cashpointId && entry.cashpointId !== cashpointId)) continue;
    const name = entry.keyword.toLowerCase();
    if (entry.cashpointId || !entries.has(name)) entries.set(name, entry);
  }
  return [...entries.values()];
}

const answer = ({ section: _, cashpointId: __, ...entry }: ConfigEntry): PosConfigEntry => entry;

function askedEntries(call: Call, section: string): PosConfigEntry[] {
  const asked = (call.query.get('ids') ?? '').toLowerCase().split(',');
  return entriesOf(call, section)
    .filter(({ keyword }) => asked.includes(keyword.toLowerCase()))
    .map(answer);
}

/** The tills' settings once more, by the very spelling in which they were asked for. */
function askedPosConfig(call: Call): Record<string, PosConfigEntry> {
  const entries = new Map(entriesOf(call, POS).map((entry) => [entry.keyword.toLowerCase(), answer(entry)]));
  const asked = list(record(call.body).keywords, 'keywords').map(String);
  return Object.fromEntries(
    asked.flatMap((keyword) => {
      const entry = entries.get(keyword.toLowerCase());
      return entry ? [[keyword, { ...entry, keyword }]] : [];
    }),
  );
}

function setForCashpoint({ tables, cashpointId, body }: Call): PosConfigEntry {
  const sent = record(body);
  const entry = { ...sent, section: POS, keyword: text(sent.keyword, 'keyword'), cashpointId };
  return answer(tables.put('configuration', entryKey(entry), entry));
}

function file({ tables, body }: Call) {
  const path = text(record(body).path, 'path');
  return { fileData: tables.get('files', path)?.fileData ?? null };
}

function section(call: Call) {
  const path = call.query.get('path');
  if (!path) throw new Refusal(400, 'Config_PathMissing', 'Name the section');
  return askedEntries(call, path);
}

const FIXED = [
  'Config/Statistics',
  'Config/DefaultCurrency',
  'Config/LanguageCodes',
  'Config/ShouldChangeAutoAcceptWebOrder',
  'Config/ClientCardFormConfiguration',
  'Config/TransferClientFormConfiguration',
  'Config/Integrations',
  'Bank',
  'ClientCards/CardUseTypes',
  'ClientCards/DefaultDiscounts',
  'PaymentTypes/Availability',
  'EveryPay/Status',
  'Adyen/Config',
  'Ziina/Status',
  'Zatca/Status',
  'Forus/Status',
  'Gifto/Config',
  'UpdateTrack',
  'UrbanPiper/StoreStatuses',
] as const;

const fixedAnswers: Routes = Object.fromEntries(
  FIXED.map((path) => [`GET ${path}`, ({ tables }: Call) => tables.get('fixedAnswers', path)?.data ?? null]),
);

export const configurationRoutes: Routes = {
  'GET Config': (call) => askedEntries(call, GENERAL),
  'GET Config/FromPath': section,
  'GET Config/PosConfig': (call) =>
    entriesOf(call, POS).map((entry) => ({ ...answer(entry), keyword: entry.keyword.toUpperCase() })),
  'POST Config/GetPosConfig': askedPosConfig,
  'POST Config/AddOrUpdateCashpointConfig': setForCashpoint,
  'POST Config/GetAsFile': file,
  'GET Config/Countries': changed('countries'),
  'GET Modules': changed('modules'),
  ...fixedAnswers,
};

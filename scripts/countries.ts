// Writes each dictionary's names of the countries from the platform's own data: node scripts/run.mjs countries
import { writeFileSync } from 'node:fs';
import type { Language } from '../src/translations/languages';
import { LANGUAGES } from '../src/translations/languages';

/** Numbers of countries that are no more: the platform answers them with those that came after. */
const WITHDRAWN = new Set([172, 200, 230, 249, 278, 280, 530, 532, 536, 582, 590, 720, 736, 810, 830, 886, 890, 891]);

/** From here on numbers are free for private use. */
const END = 900;

/** The two letters by which the platform knows the country with this ISO number. */
function findLetters(number: number): string | undefined {
  const { region = '' } = new Intl.Locale(`und-${String(number).padStart(3, '0')}`);
  return /^[A-Z]{2}$/.test(region) && !WITHDRAWN.has(number) ? region : undefined;
}

function listNames(language: Language): string[] {
  const names = new Intl.DisplayNames(language === 'en' ? 'en-GB' : language, { type: 'region' });
  return Array.from({ length: END }, (_, number) => {
    const letters = findLetters(number);
    return letters ? [`  countryName${number}: '${names.of(letters)?.replaceAll("'", '’')}',`] : [];
  }).flat();
}

/** English says which names there are; the others are checked against it. */
function writeFile(language: Language): string {
  const isEnglish = language === 'en';
  return [
    ...(isEnglish ? [] : ["import type { FinishedTranslation } from '../key';", '']),
    '/** By ISO 3166-1 number; written by scripts/countries.ts. */',
    `export const countries${isEnglish ? '' : ": FinishedTranslation['countries']"} = {`,
    ...listNames(language),
    `}${isEnglish ? ' as const' : ''};`,
    '',
  ].join('\n');
}

for (const language of LANGUAGES) writeFileSync(`src/translations/${language}/countries.ts`, writeFile(language));

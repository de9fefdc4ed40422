import type { Dictionary } from '../key';
import { countries } from './countries';
import { desktop } from './desktop';

/** What is missing here is shown in English. */
export const lv: Dictionary = { labels: { countries, desktop } };

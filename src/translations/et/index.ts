import type { Dictionary } from '../key';
import { countries } from './countries';

/** What is missing here is shown in English. */
export const et: Dictionary = { labels: { countries } };

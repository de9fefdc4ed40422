import { useSelector } from '@/core/store/hooks';
import type { SettingKeyword, SettingValue } from './settings';
import { setting } from './settings';

/** What the shop has set, for a component: `useSetting('compactMode')`. */
export const useSetting = <Keyword extends SettingKeyword>(keyword: Keyword): SettingValue<Keyword> =>
  useSelector((state) => setting(state, keyword));

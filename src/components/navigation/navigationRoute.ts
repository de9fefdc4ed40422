import type { ReactNode } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import type { IconName } from '../icons/glyphs';

export type NavigationIcon = IconName | ((look: { color: string; size: number }) => ReactNode);

export interface NavigationBadge {
  /** A count, or a text that is ready to be shown. */
  label: string | number;
  color?: string;
}

/** One entry of a side rail or a bottom bar. */
export interface NavigationRoute {
  path: string;
  label: PlainTranslationKey;
  icon: NavigationIcon;
  badge?: NavigationBadge | null;
  disabled?: boolean;
}

/*
 * Lays out a settings page as a full-height column: the header first, then an area that takes the
 * remaining height and scrolls by itself. The header's look is not decided here: title and actions
 * go to the renderer from the nearest PageHeaderContext, so the frame above the page chooses it.
 * Where no provider stands above, the context's default draws no header at all.
 */
import type { ReactNode } from 'react';
import { useContext } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { PageHeaderContext } from './pageHeader';

interface SettingsPageContainerProps {
  title?: PlainTranslationKey;
  /** Usually buttons. */
  actions?: ReactNode;
  children: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  page: { display: 'flex', flexDirection: 'column', height: '100%' },
  content: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[40],
    minHeight: 0,
    overflowY: 'auto',
    paddingInline: isMobile ? sizing.spacing[50] : 0,
    paddingBottom: sizing.spacing[60],
  },
}));

/** A page of the menu: its header as the frame around it draws it, and a content that scrolls. */
export function SettingsPageContainer({
  title = 'labels.settings.title',
  actions,
  children,
}: SettingsPageContainerProps) {
  // The flag becomes the isMobile argument of the styles: only a phone's content gets side
  // padding, elsewhere it is 0.
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { renderPageHeader } = useContext(PageHeaderContext);
  return (
    <div className={styles.page}>
      {renderPageHeader({ title, actions })}
      <div className={styles.content}>{children}</div>
    </div>
  );
}

/*
 * Lays out the top of a dialog: a mark for a lost connection where the work needs one, the title,
 * and a close button unless the dialog's other buttons make it needless. The title's wrapper
 * carries `titleId`, so the dialog gets its name from whatever stands there, a custom component
 * included.
 */
import { i18n } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { RoundIconButton } from '../buttons/RoundIconButton';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { DialogFooterProps, DialogHeaderProps } from './dialogProps';
import { OfflineMark } from './OfflineMark';

/**
 * Only asked whether they are set; the header never calls them.
 */
type Handlers = Pick<DialogFooterProps, 'onPrimaryPress' | 'onSecondaryPress'>;

interface Look {
  closeSize: 'small' | 'medium';
  /** The dialog is named by its title. */
  titleId: string;
  style?: string;
}

/**
 * The title's `flex` counts on a phone, its `gridColumn` elsewhere. With the columns named, title
 * and close button keep their places even when the mark is missing.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  header: {
    // Equal sides keep the title in the middle, whatever stands beside it. On a phone it begins where the text does.
    ...(isMobile ? { display: 'flex' } : { display: 'grid', gridTemplateColumns: '1fr auto 1fr' }),
    alignItems: 'center',
    gap: sizing.spacing[25],
  },
  title: { flex: 1, gridColumn: 2, minWidth: 0 },
  // One line stays at the left in every language, as labels do; of several, each begins where its language does.
  words: isMobile ? { width: 'fit-content' } : {},
  close: { gridColumn: 3, justifySelf: 'end' },
}));

function Title({ title, translateTitle, titleComponent }: DialogHeaderProps) {
  useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  // A component wins even when a title is given too. With neither, or an empty title, the wrapper
  // stays but holds nothing.
  if (titleComponent) return titleComponent;
  return (
    title && (
      <ThemedText
        as="h2"
        type="title"
        size="2xl"
        fontWeight={600}
        textAlign={isMobile ? 'start' : 'center'}
        style={styles.words}
        testID={`modal-title-${title}`}
      >
        {translateTitle ? i18n.t(title) : title}
      </ThemedText>
    )
  );
}

/**
 * Hiding wins over showing, and showing over the handlers. With `onPrimaryPress` alone the answer
 * is false; add `alwaysShowClose` and it is true; add `alwaysHideCloseSign` and it is false again.
 */
const hasCloseButton = (dialog: DialogHeaderProps & Handlers): boolean =>
  !dialog.alwaysHideCloseSign && (dialog.alwaysShowClose || !(dialog.onPrimaryPress || dialog.onSecondaryPress));

export function DialogHeader({ closeSize, titleId, style, ...dialog }: DialogHeaderProps & Handlers & Look) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <header className={cx(styles.header, style)}>
      {dialog.requireNetworkConnection && <OfflineMark />}
      <div id={titleId} className={styles.title}>
        <Title {...dialog} />
      </div>
      {hasCloseButton(dialog) && (
        <RoundIconButton
          icon="close"
          type="secondary"
          size={closeSize}
          label="labels.button.close"
          onPress={() => dialog.onClose?.()}
          style={styles.close}
          testID="modal-close-button"
        />
      )}
    </header>
  );
}

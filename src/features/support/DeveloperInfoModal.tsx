/*
 * Shows a footer with the app version and the till's id, and opens a dialog with further details
 * when the version is pressed. The details are built from the store as pairs of label and value,
 * then compared by value so that unrelated store updates don't render them again. The dialog's
 * secondary button exits the app.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { AppLogo } from '@/components/art/logos';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { touchTarget } from '@/components/press/touchTarget';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { appVersion } from '@/core/constants/environment';
import { DATE_FORMAT } from '@/core/constants/formats';
import { isDesktopWindows } from '@/core/platform/platform';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { selectCompanyInfo } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { isTempUpdateTrackApplicable } from '@/features/updates/tracks';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { useExitApp } from './useExitApp';

/**
 * Only the footer and the logo depend on the flag: on mobile the footer is centred and the logo
 * gets a line to itself, elsewhere the logo is pushed to the far end.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  footer: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: isMobile ? 'center' : 'flex-start',
    columnGap: sizing.spacing[30],
    rowGap: sizing.spacing[30],
  },
  version: { ...touchTarget, textDecoration: 'underline', [PRESSED]: { opacity: 0.5 } },
  logo: isMobile ? { display: 'flex', justifyContent: 'center', width: '100%' } : { marginInlineStart: 'auto' },
  rows: { margin: 0 },
  row: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[40],
    borderBottom: `1px solid ${colors.border.light}`,
    paddingBlock: sizing.spacing[25],
    '&:last-child': { borderBottom: 'none' },
  },
  value: { margin: 0, minWidth: 0 },
}));

/**
 * A value of null or undefined is shown as a dash, whereas 0 is shown as it is.
 */
type Row = [label: PlainTranslationKey, value: string | number | null | undefined];

/** Where new versions come from. */
function tracksOf({ appUpdates: { updateTrackInfo } }: RootState): Row[] {
  const notSet = translate('labels.appUpdate.notSet');
  const { updateTrack, tempTrack } = updateTrackInfo ?? {};
  // Tells three cases apart: no track information at all reads as unknown, information without a
  // track name as not set, and otherwise the name is shown.
  const standing = updateTrackInfo ? updateTrack?.trackName || notSet : translate('labels.appUpdate.unknown');
  const rows: Row[] = [['labels.appUpdate.updateTrack', standing]];
  // Without an applicable temporary track the list ends here, with one row; otherwise its name and
  // expiry make it three.
  if (!isTempUpdateTrackApplicable(tempTrack)) return rows;
  return [
    ...rows,
    ['labels.appUpdate.tempTrack', tempTrack?.trackName || notSet],
    ['labels.appUpdate.tempTrackExpiry', dayjs(tempTrack?.trackExp).format(DATE_FORMAT)],
  ];
}

/**
 * Builds a new array on each call, so whoever selects with it needs a comparison by content.
 * Before a till is assigned, its name and id are undefined.
 */
const rowsOf = (state: RootState): Row[] => {
  const { assigned } = state.cashpoint;
  return [
    ['labels.config.companyName', selectCompanyInfo(state).companyName?.textValue],
    ['labels.config.POS', assigned?.cashpointName],
    ['labels.posId', assigned?.cashpointId],
    ['labels.config.connectedDevices', state.socketStatus.connected],
    ['labels.config.logLevel', setting(state, 'vx5poswaiter_loglevel')],
    ['labels.config.appVersion', appVersion],
    ['labels.config.unsentActivities', state.offline.outbox.length],
    ...(isDesktopWindows() ? tracksOf(state) : []),
  ];
};
/**
 * Compares the values by position and leaves the labels out. That is enough because the rows come
 * in a fixed order and only the track rows at the end come and go, which changes the length. A row
 * that takes another's place without changing the length would need its label compared too.
 */
const isSameRows = (a: Row[], b: Row[]): boolean =>
  a.length === b.length && a.every(([, value], index) => value === b[index]?.[1]);

/**
 * A component of its own, so that a change in the details renders this list and not the whole
 * footer.
 */
function Rows() {
  // The flag makes no difference to the three styles used here, so a fixed value will do.
  const styles = useStyles(false);
  // Without isSameRows the fresh array would count as a change after each store update.
  const rows = useSelector(rowsOf, isSameRows);
  return (
    <dl className={styles.rows}>
      {rows.map(([label, value]) => (
        <div key={label} className={styles.row}>
          <TranslatedText value={label} as="dt" accent="secondary" />
          <ThemedText as="dd" fontWeight={600} textAlign="right" style={styles.value}>
            {value ?? '-'}
          </ThemedText>
        </div>
      ))}
    </dl>
  );
}

/** The line under a screen that says which till this is; a press on its version tells more. */
export function DeveloperInfoModal({ isLogoNeeded = true }: { isLogoNeeded?: boolean }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const [isOpen, setOpen] = useState(false);
  // Undefined until a till is assigned, and the footer then leaves the id out.
  const cashpointId = useSelector((state) => state.cashpoint.assigned?.cashpointId);
  const exitApp = useExitApp();
  const close = (): void => setOpen(false);
  // Spread into each text of the footer, so that they look alike; the const assertion keeps both
  // values literal for the props.
  const text = { size: 'sm', accent: 'secondary' } as const;
  return (
    <footer className={styles.footer}>
      <ThemedText {...text}>VX POS</ThemedText>
      <Pressable style={styles.version} aria-haspopup="dialog" onPress={() => setOpen(true)} testID="app-version">
        <ThemedText {...text}>v{appVersion}</ThemedText>
      </Pressable>
      {cashpointId !== undefined && (
        <TranslatedText {...text} value="labels.posId" customTextAfterTranslation={`: ${cashpointId}`} />
      )}
      {isLogoNeeded && (
        <div className={styles.logo}>
          <AppLogo width={94} />
        </div>
      )}
      <ConfirmModal
        visible={isOpen}
        size="small"
        title="labels.developerInfo"
        alwaysShowClose
        onClose={close}
        onSecondaryPress={exitApp}
        secondaryButtonLabel="labels.closeApp"
      >
        <Rows />
      </ConfirmModal>
    </footer>
  );
}

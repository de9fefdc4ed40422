/*
 * Shows how the till is registered with ZATCA as three rows of label and value, and offers the
 * onboarding form to a user with the SuperUserMode right. The rows, the button's label and the
 * form's mode all derive from one status object in the store, so they change together when it
 * does. The only state kept here is whether the form is open, which the button sets and the form's
 * onClose clears.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { ZatcaStatus } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import { selectRights } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { certificateEnd, statusTitle } from '../rules/certificate';
import { ZatcaOnboardingForm } from './ZatcaOnboardingForm';

/**
 * The leader takes all the width that label and value leave over, which draws the dashed line
 * between them.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  tab: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], padding: sizing.spacing[50] },
  rows: { width: isMobile ? '100%' : '50%' },
  button: { display: 'flex', width: isMobile ? '100%' : '50%' },
  row: { display: 'flex', alignItems: 'baseline', gap: sizing.spacing[20], minHeight: 28 },
  leader: { flex: 1, borderBottom: `1px dashed ${colors.border.enabledStroke}` },
}));

function StatusRow({ label, value, isWrong }: { label: PlainTranslationKey; value: string; isWrong?: boolean }) {
  // The row and leader styles don't depend on isMobile, so a fixed false gives the same result on
  // every device.
  const styles = useStyles(false);
  return (
    <div className={styles.row}>
      <TranslatedText value={label} size="sm" />
      <span className={styles.leader} />
      <ThemedText size="sm" fontWeight={600} accent={isWrong ? 'error' : undefined}>
        {value}
      </ThemedText>
    </div>
  );
}

/** How this till stands with the Saudi tax office. */
export function ZatcaSettingsTab() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const status = useSelector((state) => state.cashpoint.zatca);
  // The double negation turns a right that isn't set into a plain false, which hides the button.
  const mayOnboard = useSelector((state) => !!selectRights(state).SuperUserMode);
  const [isOpen, setOpen] = useState(false);
  // Only notOnboarded counts as new. With any other status the button offers a renewal and the
  // form opens with isRenewal true, even where the status row is still marked as an error because
  // the till isn't onboarded.
  const isNew = status.posOnboardingStatus === ZatcaStatus.notOnboarded;
  // There may be no title for a status; the row then shows a dash.
  const title = statusTitle(status);
  return (
    <div className={styles.tab}>
      <TranslatedText value="labels.zatca.zatca" as="h2" size="lg" fontWeight={600} />
      <div className={styles.rows}>
        <StatusRow
          label="labels.zatca.status"
          value={title ? translate(title) : '-'}
          isWrong={status.posOnboardingStatus !== ZatcaStatus.onboarded}
        />
        <StatusRow label="labels.zatca.csidValidUntil" value={certificateEnd(status)} />
        <StatusRow
          label="labels.zatca.clearanceActive"
          value={translate(status.invoiceClearanceEnabled ? 'labels.button.yes' : 'labels.button.no')}
        />
      </div>
      {mayOnboard && (
        <div className={styles.button}>
          <Button
            maxWidth
            label={isNew ? 'labels.zatca.onboard' : 'labels.zatca.renew'}
            onPress={() => setOpen(true)}
            testID="onboardZatca"
          />
        </div>
      )}
      {isOpen && <ZatcaOnboardingForm isRenewal={!isNew} onClose={() => setOpen(false)} />}
    </div>
  );
}

/*
 * Lays out the open bills in one of three ways: a single centred list, two columns, or two tabs on
 * a phone. The groups come ready made from a hook, and this code only chooses the frame around
 * them. If both groups are empty, one message replaces the whole layout; if just one is, its own
 * list shows its own empty text.
 */
import type { ReactNode } from 'react';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectHasTakeAway } from '@/features/tables/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { selectListedManager } from '../selectors';
import { useOpenInvoiceGroups } from '../useOpenInvoicesList';
import { InvoiceList } from './InvoiceList';

const useStyles = makeThemedStyles(({ sizing }) => ({
  columns: { display: 'flex', flex: 1, gap: sizing.spacing[60], minHeight: 0 },
  column: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[20], minWidth: 0 },
  single: { display: 'flex', flex: 1, alignSelf: 'center', width: '100%', maxWidth: 800, minHeight: 0 },
  nothing: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
}));

/**
 * Both layouts take finished elements, so they needn't know what the lists contain.
 */
interface GroupProps {
  takeAway: ReactNode;
  dineIn: ReactNode;
}

function Columns({ takeAway, dineIn }: GroupProps) {
  const styles = useStyles();
  // The const assertion keeps the literal types, which would otherwise widen to string when the
  // object is spread into the text component.
  const heading = { as: 'h2', type: 'title', size: 'lg', fontWeight: 600 } as const;
  return (
    <div className={styles.columns}>
      <section className={styles.column}>
        <TranslatedText {...heading} value="labels.openInvoices.takeOut" />
        {takeAway}
      </section>
      <section className={styles.column}>{dineIn}</section>
    </div>
  );
}

/**
 * Dine-in comes first here, while the columns put take-away first. The route keys must match the
 * test in renderScene, where any key but 'dineIn' shows take-away.
 */
function Tabs({ takeAway, dineIn }: GroupProps) {
  const translate = useTranslate();
  return (
    <TabViewContainer
      disableSwipe
      routes={[
        { key: 'dineIn', title: translate('labels.openInvoices.dineIn'), index: 0 },
        { key: 'takeAway', title: translate('labels.openInvoices.takeOut'), index: 1 },
      ]}
      renderScene={({ route }) => (route.key === 'dineIn' ? dineIn : takeAway)}
    />
  );
}

/** The open bills, those out of the house apart where the shop has them. */
export function OpenInvoicesList() {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasTakeAway = useSelector(selectHasTakeAway);
  const groups = useOpenInvoiceGroups();
  const translate = useTranslate();
  const manager = useSelector(selectListedManager);
  // The message names the manager when there is one, so that an empty list reads as that person's
  // view.
  if (groups.dineIn.length + groups.takeAway.length === 0) {
    return (
      <div className={styles.nothing} data-testid="noOpenInvoices">
        <ThemedText type="title" size="xl" accent="secondary" textAlign="center">
          {manager
            ? translate('labels.openInvoices.noInvoicesOfUser', { name: manager })
            : translate('labels.openInvoices.noOpenInvoices')}
        </ThemedText>
      </div>
    );
  }
  const dineIn = <InvoiceList items={groups.dineIn} emptyText="labels.openInvoices.noDineIn" />;
  // Without take-away there is nothing to set apart, so the dine-in list stands alone, at most 800
  // wide and without columns or tabs.
  if (!hasTakeAway) return <div className={styles.single}>{dineIn}</div>;
  const takeAway = <InvoiceList items={groups.takeAway} emptyText="labels.openInvoices.noTakeAwayOrders" />;
  return isMobile ? <Tabs takeAway={takeAway} dineIn={dineIn} /> : <Columns takeAway={takeAway} dineIn={dineIn} />;
}

/*
 * Builds the page header of the open bills and hands it to the renderer found in the page header
 * context. Normally it carries the title, a line on how the list is filtered and sorted, and the
 * action buttons. While bills are being selected for a merge it changes to a merge title with a
 * way to cancel. The selection lives in a store shared through the page context, so the merge
 * button follows it wherever it is drawn. The merge and new bill buttons are exported because the
 * screen draws them outside the header on a phone.
 */
import type { ReactNode } from 'react';
import { useContext } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { HeaderTitle } from '@/components/navigation/HeaderTitle';
import type { HeaderTextLook } from '@/components/navigation/pageHeader';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { useHeaderButtonType } from '@/components/navigation/useHeaderButtonType';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { setOpenInvoicesOnPlan } from '@/features/tables/actions';
import { PlanSwitch } from '@/features/tables/PlanSwitch';
import { selectHasFloorPlan } from '@/features/tables/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { ClientCardActions } from '../clientCards/ClientCardActions';
import { endSelection, useOpenInvoicesPage, useSelection } from '../pageContext';
import { useOpenInvoicesStore } from '../preferences';
import { ShowVxUsersInvoicesFilter } from '../rules/listing';
import { selectListedManager } from '../selectors';

/**
 * Only some of these styles depend on the flag: actions and marks do, title and mark don't.
 * Components that use just the latter may therefore pass a fixed value.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  actions: { display: 'flex', alignItems: 'center', gap: sizing.spacing[isMobile ? 20 : 40] },
  title: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  marks: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    gap: isMobile ? 0 : sizing.spacing[40],
    color: isMobile ? colors.topbar.secondaryText : colors.font.secondary,
  },
  mark: { display: 'flex', alignItems: 'center', gap: 4 },
}));

/**
 * The fixed false has no effect here, as the mark style is the same on each device.
 */
function Mark({ icon, text }: { icon: IconName; text: string }) {
  const styles = useStyles(false);
  return (
    <span className={styles.mark}>
      <Icon name={icon} size={16} />
      <ThemedText size="sm" accent="inherit">
        {text}
      </ThemedText>
    </span>
  );
}

/**
 * There is no entry for All, so looking it up gives undefined and no filter mark is drawn. The two
 * real filters reuse the labels of the settings drawer.
 */
const FILTERS: Partial<Record<number, PlainTranslationKey>> = {
  [ShowVxUsersInvoicesFilter.OnlyVxUserInvoices]: 'labels.openInvoices.settings.onlyMyInvoices',
  [ShowVxUsersInvoicesFilter.OnlyOtherUsersInvoices]: 'labels.openInvoices.settings.onlyOtherPeopleInvoices',
};

/** Whose bills are listed, in which order, and whether some are left out. */
function HowListed() {
  const translate = useTranslate();
  const manager = useSelector(selectListedManager);
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // Ascending order goes by opening time, so 'asc' reads as old to new and anything else as new to
  // old, just as the sorting treats it.
  const isRising = useOpenInvoicesStore(({ invoicesSortDirection }) => invoicesSortDirection === 'asc');
  const filter = useOpenInvoicesStore(({ showVxUsersInvoicesFilter }) => FILTERS[showVxUsersInvoicesFilter]);
  return (
    <div className={styles.marks}>
      {manager && (
        <Mark icon="admin-panel-settings" text={translate('labels.openInvoices.invoicesOfUser', { name: manager })} />
      )}
      <Mark icon="sort" text={translate(`labels.openInvoices.settings.${isRising ? 'oldToNew' : 'newToOld'}`)} />
      {filter && <Mark icon="filter-list" text={translate(filter)} />}
    </div>
  );
}

/**
 * A merge needs at least two bills: with one selected the button stays disabled, with two it is
 * enabled unless the point of sale is paused. The selector returns a boolean rather than the
 * selection itself, so what the button depends on changes only when that limit is crossed.
 */
export const MergeButton = ({ merge, maxWidth }: { merge: () => void; maxWidth?: boolean }) => {
  const isPaused = useSelector(isOwnPosPaused);
  const isTooFew = useSelection(({ selected }) => selected.length < 2);
  return (
    <Button
      maxWidth={maxWidth}
      label="labels.openInvoices.mergeInvoices"
      disabled={isTooFew || isPaused}
      onPress={merge}
      testID="mergeInvoicesButton"
    />
  );
};

/**
 * Disabled during a pause, wherever it is drawn. The callback decides whether a table is asked for
 * first.
 */
export function NewInvoiceButton({ onPress }: { onPress: () => void }) {
  const isPaused = useSelector(isOwnPosPaused);
  return (
    <Button leftIcon="add" label="labels.newBill" disabled={isPaused} onPress={onPress} testID="newInvoiceButton" />
  );
}

/**
 * The header owns none of these steps; the screen passes them in, since it holds the dialogs and
 * the page actions.
 */
interface HeaderProps {
  merge: () => void;
  openNewInvoice: () => void;
  openSettings: () => void;
  openStatisticsInfo: () => void;
}

/**
 * On a phone the card actions and the new bill button are left out here, because the foot of the
 * screen floats them over the list instead. The plan switch appears only where there is a floor
 * plan, and the info button only while statistics are turned on in the settings.
 */
function Actions({ openNewInvoice, openSettings, openStatisticsInfo }: HeaderProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const buttonType = useHeaderButtonType();
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const hasPlan = useSelector(selectHasFloorPlan);
  const isOnPlan = useSelector((state) => state.tables.openInvoicesOnPlan);
  const hasStatistics = useOpenInvoicesStore(({ showInvoicesStatistics }) => showInvoicesStatistics);
  return (
    <div className={styles.actions}>
      {hasPlan && <PlanSwitch isOnPlan={isOnPlan} onChange={(onPlan) => dispatch(setOpenInvoicesOnPlan(onPlan))} />}
      {hasStatistics && (
        <RoundIconButton
          icon="info-outline"
          label="labels.openInvoices.title"
          type={buttonType}
          onPress={openStatisticsInfo}
        />
      )}
      <RoundIconButton
        icon="tune"
        label="labels.openInvoices.settings.title"
        type={buttonType}
        onPress={openSettings}
      />
      {!isMobile && <ClientCardActions />}
      {!isMobile && <NewInvoiceButton onPress={openNewInvoice} />}
    </div>
  );
}

/** While bills are merged, the header tells so and lets the user out of it. */
function MergeTitle({ look }: { look: HeaderTextLook }): ReactNode {
  // True is passed without asking for the device: this title is used only on phones, and the title
  // style ignores the flag anyway.
  const styles = useStyles(true);
  const { selection } = useOpenInvoicesPage();
  return (
    <span className={styles.title}>
      <RoundIconButton
        icon="close"
        label="labels.button.cancel"
        type="header"
        onPress={() => endSelection(selection)}
      />
      <HeaderTitle title="labels.openInvoices.mergeInvoices" look={look} />
    </span>
  );
}

/** In the frame of the main screens. */
export function OpenInvoicesHeader(props: HeaderProps) {
  // All hooks run before the first return, because the branches below leave early and React needs
  // the same hooks in the same order at each render.
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const { selection } = useOpenInvoicesPage();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const isSelecting = useSelection((now) => now.isSelecting);
  if (!isSelecting) {
    return renderPageHeader({ title: 'labels.openBills', subtitle: <HowListed />, actions: <Actions {...props} /> });
  }
  // A phone gets no actions here: cancelling sits in the title, and the merge button stands in a
  // bar at the foot of the screen. A title given as a function receives the look of the header
  // text and passes it on.
  if (isMobile) return renderPageHeader({ title: (look) => <MergeTitle look={look} /> });
  const actions = (
    <div className={styles.actions}>
      <Button type="secondary" label="labels.button.cancel" onPress={() => endSelection(selection)} />
      <MergeButton merge={props.merge} />
    </div>
  );
  return renderPageHeader({ title: 'labels.openInvoices.mergeInvoices', actions });
}

/*
 * A drawer of settings for the list of open bills. Each group of options reads its current value
 * from the preferences store and writes a change back to it directly, so there is no draft and
 * nothing to save on closing. The list and the header read the same preferences and follow the
 * change. The statistics checkbox works the same way and decides whether the header offers the
 * totals.
 */
import { Checkbox } from '@/components/controls/Checkbox';
import { CheckRow } from '@/components/controls/CheckRow';
import { Drawer } from '@/components/drawer/Drawer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { setListPreferences, useOpenInvoicesStore } from '../preferences';
import { ShowVxUsersInvoicesFilter } from '../rules/listing';
import { selectIsByTable } from '../selectors';
import type { ListPreferences } from '../types';

/**
 * Spelled out as literal translation keys, so a mistyped title fails the type check instead of
 * showing up on the screen.
 */
type Title = `labels.openInvoices.settings.${
  | 'sortInvoices'
  | 'showInvoicesWithoutTable'
  | 'showVxUsersInvoicesFilter'}`;
type Label = `labels.openInvoices.settings.${
  | 'oldToNew'
  | 'newToOld'
  | 'withoutTableAtTheBeginning'
  | 'withoutTableAtTheEnd'
  | 'allInvoices'
  | 'onlyMyInvoices'
  | 'onlyOtherPeopleInvoices'}`;

/**
 * The name ties the options to one preference: for invoicesSortDirection the type admits only
 * values which that preference can hold, so a value of another setting is refused.
 */
interface ChoiceProps<Name extends keyof ListPreferences> {
  name: Name;
  title: Title;
  /**
   * Each pair is a value and its label. The label is also the React key of its row, so it must not
   * occur twice in one group.
   */
  options: readonly (readonly [value: ListPreferences[Name], label: Label])[];
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  settings: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[60], paddingBlock: sizing.spacing[10] },
  choice: { display: 'flex', flexDirection: 'column' },
}));

function Choice<Name extends keyof ListPreferences>({ name, title, options }: ChoiceProps<Name>) {
  const styles = useStyles();
  const translate = useTranslate();
  // Subscribes to this one preference, so a change to another setting doesn't alter what this
  // group selects.
  const current = useOpenInvoicesStore((preferences) => preferences[name]);
  return (
    <div role="radiogroup" aria-label={translate(title)} className={styles.choice}>
      <TranslatedText value={title} fontWeight={600} />
      {options.map(([value, label]) => (
        <CheckRow
          key={label}
          label={label}
          value={value}
          checked={value === current}
          onChange={() => setListPreferences({ [name]: value })}
        />
      ))}
    </div>
  );
}

/** How this device lists the open bills. Each choice holds at once. */
export function OpenInvoicesSettingsDrawer({ open, onClose }: { open: boolean; onClose: () => void }) {
  const styles = useStyles();
  // Where bills without a table are placed matters only when the list is grouped by table, so that
  // choice is hidden otherwise. The stored preference isn't touched by hiding it.
  const isByTable = useSelector(selectIsByTable);
  // Turning this off removes the info button from the header, which is how the totals are opened.
  const showsStatistics = useOpenInvoicesStore((preferences) => preferences.showInvoicesStatistics);
  return (
    <Drawer open={open} onClose={onClose} title="labels.openInvoices.settings.title">
      <div className={styles.settings}>
        <Choice
          name="invoicesSortDirection"
          title="labels.openInvoices.settings.sortInvoices"
          options={[
            ['asc', 'labels.openInvoices.settings.oldToNew'],
            ['desc', 'labels.openInvoices.settings.newToOld'],
          ]}
        />
        {isByTable && (
          <Choice
            name="withoutTablePosition"
            title="labels.openInvoices.settings.showInvoicesWithoutTable"
            options={[
              ['first', 'labels.openInvoices.settings.withoutTableAtTheBeginning'],
              ['last', 'labels.openInvoices.settings.withoutTableAtTheEnd'],
            ]}
          />
        )}
        <Choice
          name="showVxUsersInvoicesFilter"
          title="labels.openInvoices.settings.showVxUsersInvoicesFilter"
          options={[
            [ShowVxUsersInvoicesFilter.All, 'labels.openInvoices.settings.allInvoices'],
            [ShowVxUsersInvoicesFilter.OnlyVxUserInvoices, 'labels.openInvoices.settings.onlyMyInvoices'],
            [ShowVxUsersInvoicesFilter.OnlyOtherUsersInvoices, 'labels.openInvoices.settings.onlyOtherPeopleInvoices'],
          ]}
        />
        <Checkbox
          label="labels.openInvoices.settings.showOpenInvoicesStatistics"
          checked={showsStatistics}
          onChange={(showInvoicesStatistics) => setListPreferences({ showInvoicesStatistics })}
        />
      </div>
    </Drawer>
  );
}

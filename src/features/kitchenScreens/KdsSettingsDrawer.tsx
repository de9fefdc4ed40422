import { Drawer } from '@/components/drawer/Drawer';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setFilter } from '@/features/kds/actions';
import { GroupBy } from '@/features/kds/rules/states';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ sizing }) => ({
  settings: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

const { InvoiceNo, MealCourse, TableId, None } = GroupBy;

/** What this display shows, and how. Each choice holds at once. */
export function KdsSettingsDrawer({ open, onClose }: { open: boolean; onClose: () => void }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  const filters = useSelector(({ kds }) => kds.filters);
  const hasWaiter = useSelector((state) => selectActiveWaiter(state) !== null);
  const { showDeleted, showAll, notifyForCurrentUserOnly, sortByUpdateTime, groupBy } = filters;
  return (
    <Drawer open={open} onClose={onClose} title="labels.kds.kdsSettings">
      <div className={styles.settings}>
        <LabelledSwitch
          label="labels.kds.showAlsoDeleted"
          value={showDeleted}
          onValueChange={(value) => dispatch(setFilter('showDeleted', value))}
        />
        {hasWaiter && (
          <LabelledSwitch
            label="labels.kds.showAllUsersRows"
            value={showAll}
            onValueChange={(value) => dispatch(setFilter('showAll', value))}
          />
        )}
        <LabelledSwitch
          label="labels.kds.notifyForCurrentUserOnly"
          value={notifyForCurrentUserOnly}
          onValueChange={(value) => dispatch(setFilter('notifyForCurrentUserOnly', value))}
        />
        <SectionSubHeader text="labels.kds.sortByUpdateTime" />
        {[true, false].map((isByUpdate) => (
          <SelectableListItem
            key={String(isByUpdate)}
            title={translate(`labels.kds.${isByUpdate ? 'lastModifiedAbove' : 'lastModifiedBelow'}`)}
            selected={sortByUpdateTime === isByUpdate}
            onSelect={() => dispatch(setFilter('sortByUpdateTime', isByUpdate))}
          />
        ))}
        <SectionSubHeader text="labels.kds.groupBy.groupBy" />
        {[InvoiceNo, MealCourse, TableId, None].map((by) => (
          <SelectableListItem
            key={by}
            title={translate(`labels.kds.groupBy.${by}`)}
            selected={groupBy === by}
            onSelect={() => dispatch(setFilter('groupBy', by))}
          />
        ))}
      </div>
    </Drawer>
  );
}

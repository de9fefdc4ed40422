import type { ReactNode } from 'react';
import { Button } from '@/components/buttons/Button';
import { Drawer } from '@/components/drawer/Drawer';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[25] },
}));

interface ReturnDrawerProps {
  title: string;
  label: PlainTranslationKey;
  /** Where it is typed. */
  children: ReactNode;
  quickLabel: PlainTranslationKey;
  quick: readonly string[];
  text: string;
  choose: (text: string) => void;
  confirm?: () => void;
  onClose: () => void;
}

/** Something about a row that is given back: typed, or one of the usual answers. */
export function ReturnDrawer({ title, label, quickLabel, quick, text, ...drawer }: ReturnDrawerProps) {
  const styles = useStyles();
  return (
    <Drawer
      open
      translateTitle={false}
      title={title}
      onClose={drawer.onClose}
      footer={
        <Button
          label="labels.button.confirm"
          maxWidth
          disabled={!drawer.confirm}
          onPress={() => {
            drawer.confirm?.();
            drawer.onClose();
          }}
        />
      }
    >
      <div className={styles.content}>
        <SectionSubHeader text={label} />
        {drawer.children}
        {quick.length > 0 && <SectionSubHeader text={quickLabel} />}
        {quick.map((option) => (
          <SelectableListItem
            key={option}
            title={option}
            selected={option === text}
            onSelect={() => drawer.choose(option)}
          />
        ))}
      </div>
    </Drawer>
  );
}

/*
 * Shows the list components in the gallery: rows in their different states, a long virtual list
 * and a strip that scrolls sideways. The rows and the strip are fixed samples, while the client
 * list keeps the chosen name in its own state and marks the row that matches it.
 */
import { useCallback, useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { Badge } from '../small/Badge';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { FadedScroll } from './FadedScroll';
import { SelectableListItem } from './SelectableListItem';
import { VirtualList } from './VirtualList';

/**
 * The names differ by their number, so a name can serve both as the row's key and as the chosen
 * value.
 */
const CLIENTS = Array.from({ length: 10_000 }, (_, index) => `Client ${index + 1}`);
const LONG = 'A name much longer than any phone is wide, as some companies have in practice';

/**
 * Chips that could shrink would be squeezed into the width and leave less to scroll. At about 58 +
 * 8 pixels a row, the list's 300 show four to five rows.
 */
const useStyles = makeThemedStyles({
  list: { height: 300 },
  chips: { display: 'flex', gap: 12, padding: 8 },
  chip: { flexShrink: 0 },
});

function Clients() {
  const styles = useStyles();
  const [chosen, setChosen] = useState('Client 2');
  // Changes only with the choice. Without `chosen` among the dependencies the rows would go on
  // comparing with 'Client 2'.
  const renderItem = useCallback(
    (name: string) => <SelectableListItem title={name} selected={name === chosen} onSelect={() => setChosen(name)} />,
    [chosen],
  );
  return (
    <VirtualList
      items={CLIENTS}
      itemKey={(name) => name}
      renderItem={renderItem}
      estimatedItemSize={58}
      gap={8}
      fadeSize={20}
      style={styles.list}
      testID="clients"
    />
  );
}

export default function ListsGallery() {
  const styles = useStyles();
  return (
    <>
      <Specimens inColumn name="Rows to pick: resting, selected, disabled, with all that it can have">
        <SelectableListItem title="Mari" subtitle="Regular guest" />
        <SelectableListItem title="Mari" subtitle="Regular guest" selected />
        <SelectableListItem title="Mari" subtitle="Regular guest" disabled />
        <SelectableListItem
          title={LONG}
          subtitle={LONG}
          icon="person"
          chipRenderer={() => <Badge type="success" label="Paid" />}
        />
      </Specimens>
      <Specimens inColumn name="10,000 clients">
        <Clients />
      </Specimens>
      <Specimens inColumn name="Sideways">
        <FadedScroll horizontal>
          <div className={styles.chips}>
            {CLIENTS.slice(0, 20).map((name) => (
              <Badge key={name} type="primary" label={name} style={styles.chip} onPress={() => {}} />
            ))}
          </div>
        </FadedScroll>
      </Specimens>
    </>
  );
}

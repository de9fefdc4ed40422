/*
 * Shows the message line together with buttons that fill it: a press sends a message to the store,
 * and the line takes it from there.
 */
import { store } from '@/core/store/holder';
import { Button } from '../buttons/Button';
import { GalleryStore } from '../gallery/GalleryStore';
import { Specimens } from '../gallery/Specimens';
import { MessageLine } from './MessageLine';

function send(table: string): void {
  const message = `Not printed: Order of ${table}. Look whether the printer in the kitchen has paper and power.`;
  // The table is the id, by which the message is later cleared. A duration of 0 keeps it until
  // somebody closes it.
  store.dispatch({ type: 'TOASTER_APPEAR', toast: { id: table, type: 'danger', message, duration: 0 } });
}

export default function MessageLineGallery() {
  return (
    <GalleryStore>
      <MessageLine top={0} />
      <Specimens name="Orders that no printer takes" inColumn>
        {['Table 5', 'Table 6'].map((table) => (
          <Button key={table} translateLabel={false} label={table} onPress={() => send(table)} />
        ))}
      </Specimens>
    </GalleryStore>
  );
}

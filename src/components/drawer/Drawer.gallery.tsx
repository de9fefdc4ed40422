/*
 * Shows the drawer twice, each time opened and closed by its `Opener`: once with a title, a field
 * and a footer, once with little more than a width.
 */
import { Button } from '../buttons/Button';
import { Opener } from '../gallery/Opener';
import { Specimens } from '../gallery/Specimens';
import { TextInput } from '../inputs/TextInput';
import { Drawer } from './Drawer';

export default function DrawerGallery() {
  // "Filters" leaves the width to the drawer, 90% on a phone and 35% elsewhere; "Client" sets 300
  // pixels.
  return (
    <Specimens name="With a title and a footer, as wide as its caller says">
      <Opener name="Filters">
        {(open, close) => (
          <Drawer
            open={open}
            onClose={close}
            translateTitle={false}
            title="Filters for the bills of a whole week"
            footer={<Button label="labels.button.apply" onPress={close} />}
          >
            <TextInput translateLabel={false} label="Table" value="" />
          </Drawer>
        )}
      </Opener>
      <Opener name="Client">
        {(open, close) => <Drawer open={open} onClose={close} translateTitle={false} title="Anna" customWidth={300} />}
      </Opener>
    </Specimens>
  );
}

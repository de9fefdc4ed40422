/*
 * Shows sheets to try out, each opened by a button of its own. One is as high as its content. The
 * other has fixed heights and holds a menu and a second sheet, which shows how things that open
 * inside a sheet get along with it.
 */
import { useState } from 'react';
import { Button } from '../buttons/Button';
import { GalleryStore } from '../gallery/GalleryStore';
import { Opener } from '../gallery/Opener';
import { Specimens } from '../gallery/Specimens';
import { DropdownMenu } from '../menus/DropdownMenu';
import { ThemedText } from '../text/ThemedText';
import { SheetModal } from './SheetModal';

const areas = [
  { value: 1, label: 'Counter' },
  { value: 2, label: 'Terrace' },
];

/**
 * A menu that keeps its own state, so that it can be put into a sheet without further wiring.
 */
function AreaMenu() {
  const [visible, setVisible] = useState(false);
  const [area, setArea] = useState(1);
  return (
    <DropdownMenu
      visible={visible}
      onDismiss={() => setVisible(false)}
      anchor={<Button type="secondary" translateLabel={false} label="Area" onPress={() => setVisible(true)} />}
      options={areas}
      value={area}
      handleSelect={(picked) => {
        setArea(picked);
        // The menu is closed here, by the one who owns `visible`, after the choice is stored.
        setVisible(false);
      }}
    />
  );
}

export default function SheetModalGallery() {
  // "50%" and "100%" become the heights 0.5 and 1 between which the second sheet is dragged. It
  // also asks for the network, so its confirming button is disabled offline. The sheet inside it
  // has a title and no answers.
  return (
    <GalleryStore>
      <Specimens name="As high as its content, half of the window, offline, with a menu and another sheet in it">
        <Opener name="Short sheet">
          {(visible, close) => (
            <SheetModal
              visible={visible}
              onClose={close}
              title="Guests"
              onPrimaryPress={close}
              onSecondaryPress={close}
            >
              <ThemedText>Four at the table.</ThemedText>
            </SheetModal>
          )}
        </Opener>
        <Opener name="Half sheet">
          {(visible, close) => (
            <SheetModal
              visible={visible}
              onClose={close}
              title="Order"
              requireNetworkConnection
              onPrimaryPress={close}
              mobileModalProps={{ snapPoints: ['50%', '100%'] }}
            >
              <AreaMenu />
              <Opener name="Another sheet">
                {(open, closeInner) => <SheetModal visible={open} onClose={closeInner} title="On top" />}
              </Opener>
            </SheetModal>
          )}
        </Opener>
      </Specimens>
    </GalleryStore>
  );
}

/*
 * Shows the dialogs in the situations that tend to break them: long titles and long content, a
 * dialog within a dialog, two at once, one that comes unasked, and work that takes its time. An
 * `Opener` hands its child function the visible flag and a way to close, and most specimens pass
 * both straight on to the dialog. The slow one and the two at once keep further state of their
 * own. The offline mark reads the store through `useSelector`, so everything stands within
 * `GalleryStore`.
 */
import { useState } from 'react';
import { Button } from '../buttons/Button';
import { GalleryStore } from '../gallery/GalleryStore';
import { Opener } from '../gallery/Opener';
import { Specimens } from '../gallery/Specimens';
import { TextInput } from '../inputs/TextInput';
import { UnaskedLayers } from '../layers/Layer';
import { ThemedText } from '../text/ThemedText';
import { ConfirmModal } from './ConfirmModal';
import { FadeModal } from './FadeModal';

/**
 * For a button that is only there to be looked at.
 */
const press = () => {};
/**
 * Has to wrap, to show how the title shares the header with the offline mark and the close button.
 */
const LONG = 'A question that takes two lines on a desktop and many more on the phone that a waiter carries around';
/**
 * Numbered from 1 to 40, so that each text is different and can serve as its own React key.
 */
const paragraphs = Array.from({ length: 40 }, (_, index) => `Term ${index + 1}: whoever opens a bill also closes it.`);

/** Confirming takes two seconds and counts. */
function SlowWork({ visible, close }: { visible: boolean; close: () => void }) {
  // Shown in the dialog, so that a press that slips through the guard can be seen: after two quick
  // presses it should read 1.
  const [count, setCount] = useState(0);
  // The promise is what keeps the button busy. A handler that returned nothing would leave the
  // guard no work to wait for.
  const work = () =>
    new Promise<void>((resolve) => {
      // Counts when the work starts, not when it ends. The updater form adds up even if two calls
      // come from the same render: 0, 1, 2, where `count + 1` would give 1 twice.
      setCount((before) => before + 1);
      setTimeout(resolve, 2000);
    });
  // The work doesn't call `close`, so the dialog stays after the two seconds and the count can be
  // read, or raised by another press.
  return (
    <ConfirmModal
      visible={visible}
      translateTitle={false}
      title="Confirm twice"
      onPrimaryPress={work}
      onSecondaryPress={close}
    >
      <ThemedText>Confirmed {count} times</ThemedText>
    </ConfirmModal>
  );
}

/**
 * Visible from its first render and closed by its own state, so that closing one of a pair leaves
 * the other open. The opener mounts it anew each time, which makes it visible again.
 */
function OwnClosing({ title }: { title: string }) {
  const [visible, setVisible] = useState(true);
  return <ConfirmModal visible={visible} translateTitle={false} title={title} onClose={() => setVisible(false)} />;
}

/** To be typed at once. */
function Reason() {
  // Kept here and not in the dialog around it, so typing renders only this field again.
  const [reason, setReason] = useState('');
  return (
    <TextInput
      label="labels.voiding.voidComment"
      value={reason}
      onTextChange={(_property, text) => setReason(text)}
      autoFocus
    />
  );
}

/**
 * The specimens differ in what closes them. "Read" has no handlers for buttons and so gets a close
 * button; "Ask" has two and gets none. "Answer" has a single button, no `onClose` and
 * `dismissable` false. "Delete" asks for its close button with `alwaysShowClose`, as its two
 * handlers would otherwise hide it.
 */
export default function DialogsGallery() {
  // In "Nested" the inner opener is a child of the outer dialog and has its own pair of flag and
  // closer, so confirming inside leaves the outer dialog open. "Two at once" takes no closer, as
  // each dialog closes itself.
  return (
    <GalleryStore>
      <Specimens name="To read, to ask, to answer, unasked, offline with an error button, long, nested, at once, a whole screen, slow">
        <Opener name="Read">
          {(visible, close) => (
            <ConfirmModal visible={visible} onClose={close} title="labels.selectDate" size="small">
              <ThemedText>Only a close button.</ThemedText>
            </ConfirmModal>
          )}
        </Opener>
        <Opener name="Ask">
          {(visible, close) => (
            <ConfirmModal
              visible={visible}
              onClose={close}
              title="labels.selectDate"
              onPrimaryPress={close}
              onSecondaryPress={close}
            >
              <ThemedText>Two buttons, and Escape closes it.</ThemedText>
            </ConfirmModal>
          )}
        </Opener>
        <Opener name="Answer">
          {(visible, close) => (
            <ConfirmModal visible={visible} dismissable={false} title="labels.selectTime" onPrimaryPress={close}>
              <ThemedText>Nothing but the button closes it.</ThemedText>
            </ConfirmModal>
          )}
        </Opener>
        <UnaskedLayers value>
          <Opener name="Unasked">
            {(visible, close) => (
              <ConfirmModal visible={visible} translateTitle={false} title="Card" onPrimaryPress={close}>
                <ThemedText>It comes by itself, and a finger on its way presses nothing of it.</ThemedText>
              </ConfirmModal>
            )}
          </Opener>
        </UnaskedLayers>
        <Opener name="Delete">
          {(visible, close) => (
            <ConfirmModal
              visible={visible}
              onClose={close}
              translateTitle={false}
              title={LONG}
              requireNetworkConnection
              alwaysShowClose
              onPrimaryPress={close}
              primaryButtonLabel="labels.button.delete"
              primaryButtonProps={{ type: 'errorPrimary' }}
              onSecondaryPress={close}
              secondaryButtonProps={{ loading: true }}
              customFooterComponent={<Button type="text" label="labels.today" onPress={press} />}
            />
          )}
        </Opener>
        <Opener name="Long">
          {(visible, close) => (
            <ConfirmModal
              visible={visible}
              onClose={close}
              translateTitle={false}
              title="Terms"
              size="large"
              onPrimaryPress={close}
            >
              {paragraphs.map((text) => (
                <ThemedText key={text} as="p">
                  {text}
                </ThemedText>
              ))}
            </ConfirmModal>
          )}
        </Opener>
        <Opener name="Nested">
          {(visible, close) => (
            <ConfirmModal visible={visible} onClose={close} translateTitle={false} title="Outer" size="large">
              <Opener name="Open the inner one">
                {(innerVisible, closeInner) => (
                  <ConfirmModal
                    visible={innerVisible}
                    onClose={closeInner}
                    translateTitle={false}
                    title="Inner"
                    onPrimaryPress={closeInner}
                  >
                    <Reason />
                  </ConfirmModal>
                )}
              </Opener>
            </ConfirmModal>
          )}
        </Opener>
        <Opener name="Two at once">
          {(visible) => visible && ['First', 'Second'].map((title) => <OwnClosing key={title} title={title} />)}
        </Opener>
        <Opener name="Screen">
          {(visible, close) => (
            <FadeModal visible={visible} onDismiss={close}>
              <Button label="labels.button.close" onPress={close} />
            </FadeModal>
          )}
        </Opener>
        <Opener name="Slow">{(visible, close) => <SlowWork visible={visible} close={close} />}</Opener>
      </Specimens>
    </GalleryStore>
  );
}

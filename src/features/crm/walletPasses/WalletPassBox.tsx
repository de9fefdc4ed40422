/*
 * Shows whether a client card has a wallet pass and offers to send one or to remove a binding.
 * `WalletPassBox` decides whether there is anything to show, and `Box` holds the state: the
 * bindings from `useBindings` and the one thing that is open. With bindings the user gets a menu
 * of both actions, without them a single button for sending. A removal calls `load` again, and an
 * emptied list turns the menu back into the button.
 */
import { useCallback, useEffect, useState } from 'react';
import { WalletPassGraphic } from '@/components/art/pictures';
import { Button } from '@/components/buttons/Button';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { emptyList } from '@/core/constants/empty';
import { ModuleId } from '@/core/constants/moduleIds';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import type { WalletPassBinding } from '@/features/clients/operations/walletPasses';
import { getWalletPassBindings } from '@/features/clients/operations/walletPasses';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { ClientCard } from '@/features/clients/types';
import { isModuleActive } from '@/features/config/selectors';
import { RemoveWalletPassBindingsModal } from './RemoveWalletPassBindingsModal';
import { SendWalletPassModal } from './SendWalletPassModal';

/**
 * `isActive` is whether the card has a pass: it switches border, background and picture to the
 * highlighted colours.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isActive: boolean) => ({
  box: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: sizing.spacing[30],
    border: `1px solid ${isActive ? colors.selection.selectedBorder : colors.border.medium}`,
    borderRadius: sizing.borderRadius.md,
    marginBottom: sizing.spacing[40],
    padding: sizing.spacing[30],
    background: isActive ? colors.selection.selectedBackground : undefined,
  },
  /** A card's edge, as in the phone. */
  pass: { display: 'flex', color: isActive ? colors.general.active : colors.border.medium },
  text: { flex: '1 1 180px' },
}));

/** A list that can't be read is empty: the pass can still be sent. */
function useBindings(clientCardId: number) {
  const isOnline = useSelector((state) => state.offline.online);
  const [bindings, setBindings] = useState<readonly WalletPassBinding[]>(emptyList);
  // React calls `latest` once as the initializer, so the same `starts` serves all loads of this
  // component.
  const [starts] = useState(latest);
  const load = useCallback(async () => {
    // Opens a new turn before the request goes out; the function it returns tells later whether
    // that turn is still the newest.
    const isLatest = starts();
    const found = await getWalletPassBindings(clientCardId).catch((error) => {
      void addPosErrorLog(`The bindings of a wallet pass were not read: ${error}`);
      return emptyList;
    });
    // If card 5 is replaced by card 7 while its request runs, the late answer for 5 is dropped and
    // cannot overwrite the list of 7.
    if (isLatest()) setBindings(found);
  }, [clientCardId, starts]);
  // Runs again when the card changes or the connection returns. Offline nothing is requested and
  // the bindings already held stay.
  useEffect(() => {
    if (isOnline) void load();
    // Opens a turn that loads nothing, just to outdate a request that is still running on unmount,
    // on another card or on going offline.
    return () => void starts();
  }, [isOnline, load, starts]);
  return { bindings, load };
}

/**
 * The values are matched in `handleSelect`: 1 opens the removal and anything else the sending, so
 * a third entry needs a case of its own there.
 */
const MENU = [
  { value: 1, icon: 'delete-outline', label: 'labels.clients.removeWalletPassBindings' },
  { value: 2, icon: 'wallet', label: 'labels.clients.sendWalletPassToEmailButton' },
] as const;

function Box({ card, clientCardId }: { card: ClientCard; clientCardId: number }) {
  // Decides only the look and the wording. Whether there is a menu depends on the bindings, which
  // are read separately.
  const hasPass = !!card.walletPassId;
  const styles = useStyles(hasPass);
  // Without this right the email field of the send dialog starts empty, even if the card has an
  // address.
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const { bindings, load } = useBindings(clientCardId);
  // One value for all three, so at most one is open: picking from the menu replaces 'menu' with
  // the dialog's name and so closes the menu.
  const [open, setOpen] = useState<'menu' | 'send' | 'remove' | null>(null);
  const close = () => setOpen(null);
  return (
    <div className={styles.box}>
      <span className={styles.pass}>
        <WalletPassGraphic width={18} height={40} />
      </span>
      <TranslatedText
        value={hasPass ? 'labels.clients.walletPass' : 'labels.clients.walletPassMissing'}
        fontWeight={600}
        style={styles.text}
      />
      {bindings.length > 0 ? (
        <DropdownMenu
          visible={open === 'menu'}
          onDismiss={close}
          width={400}
          translateOptions
          options={MENU}
          handleSelect={(choice) => setOpen(choice === 1 ? 'remove' : 'send')}
          anchor={
            <Button
              type="secondary"
              label="labels.posActions.posActions"
              aria-haspopup="menu"
              onPress={() => setOpen('menu')}
            />
          }
        />
      ) : (
        <Button
          type={hasPass ? 'secondary' : 'primary'}
          label="labels.clients.sendWalletPassToEmailButton"
          onPress={() => setOpen('send')}
        />
      )}
      {open === 'send' && (
        <SendWalletPassModal
          clientCardId={clientCardId}
          clientEmail={(maySeeAll && card.mail) || undefined}
          clientLanguage={card.languageCode}
          onClose={close}
        />
      )}
      {open === 'remove' && (
        <RemoveWalletPassBindingsModal walletPassBindings={bindings} onClose={close} onConfirm={() => void load()} />
      )}
    </div>
  );
}

/** The card in the client's phone, where the company has such cards. */
export function WalletPassBox({ card }: { card: ClientCard }) {
  const isThere = useSelector((state) => isModuleActive(state, ModuleId.walletPass));
  // `Box` is a component of its own so that its hooks, and with them the request for bindings, run
  // only for an active module and a card with an id. An id of 0 counts as none.
  return isThere && card.clientCardId ? <Box card={card} clientCardId={card.clientCardId} /> : null;
}

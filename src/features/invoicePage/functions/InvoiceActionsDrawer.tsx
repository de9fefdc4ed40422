/*
 * Shows the drawer with the actions for a bill, as tiles with a footer of plainer lines below. The
 * page context holds the open flag and the triggers. The content takes the buttons that the rights
 * allow, keeps those for which `actionOfButton` finds an action, and splits them by
 * `isFooterButton`. Each tile follows its own disabled state, and a press closes the drawer and
 * then runs the action.
 */
import { shallowEqual } from 'react-redux';
import { Drawer } from '@/components/drawer/Drawer';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { actionOfButton, canLeaveSuperUser } from '@/features/functionPanel/buttonActions';
import { isButtonDisabled } from '@/features/functionPanel/disabledButtons';
import { getInvoiceActionButtonsWithRights } from '@/features/functionPanel/offeredButtons';
import { ActionButtonId } from '@/features/functionPanel/rules/buttons';
import type { DrawerButton } from '@/features/functionPanel/types';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';
import { FunctionIcon } from './FunctionIcon';

/**
 * The styles depend on `isMobile`, so each component that uses them has to pass it. A phone gets
 * two tiles and one footer line side by side, other devices three and two.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  tiles: {
    display: 'grid',
    gridTemplateColumns: `repeat(${isMobile ? 2 : 3}, 1fr)`,
    gap: sizing.spacing[30],
  },
  footer: {
    display: 'grid',
    gridTemplateColumns: `repeat(${isMobile ? 1 : 2}, 1fr)`,
    gap: sizing.spacing[20],
    marginBlock: sizing.spacing[50],
  },
  button: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[20],
    borderRadius: sizing.borderRadius.md,
    [PRESSED]: { background: colors.selection.pressedBackground },
    '&:disabled': { opacity: 0.45 },
  },
  tile: {
    flexDirection: 'column',
    justifyContent: 'center',
    border: `1px solid ${colors.border.light}`,
    minHeight: 112,
    padding: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
    color: colors.font.link,
  },
  line: { minHeight: 52, paddingInline: sizing.spacing[30], color: colors.font.primaryMuted },
  dangerous: { color: colors.font.error },
  tileText: { color: colors.font.primary },
}));

/**
 * Serves both groups: `isFooterButton` switches between a tall tile with a large picture and a low
 * line with a smaller one.
 */
function ActionTile({ button }: { button: DrawerButton }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { sizing } = useAppTheme();
  const { invoiceNo, actions, setOpen } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    actions: page.invoiceActionButtonTriggers,
    setOpen: page.setInvoiceActionsDrawer,
  }));
  // A button without `translation` is drawn as a picture alone. `name` then still gives it a test
  // id, and wherever it is set it also gives the spoken label.
  const { objectId, translation, name, isFooterButton, isDangerousAction } = button;
  // Each tile subscribes for itself, so it can become disabled or usable while the drawer is open.
  const isDisabled = useSelector((state) => isButtonDisabled(state, button, invoiceNo));
  // The id is compared first, so `canLeaveSuperUser` is asked for that one button only. The result
  // changes the picture and not the text or the action.
  const isExit = useSelector((state) => objectId === ActionButtonId.SuperUser && canLeaveSuperUser(state));
  const press = (): void => {
    // Comes before the action, so that the drawer is already told to close when the action opens
    // something or takes its time.
    setOpen(false);
    // The action is looked up again with the state at the moment of the press, which may be newer
    // than the one last drawn. If none fits any more, the drawer just closes.
    actionOfButton(store.getState(), button, actions)?.();
  };
  return (
    <Pressable
      style={cx(styles.button, isFooterButton ? styles.line : styles.tile, isDangerousAction && styles.dangerous)}
      disabled={isDisabled}
      onPress={press}
      aria-label={name && translate(name)}
      testID={translation ?? name}
    >
      <FunctionIcon objectId={objectId} size={sizing.iconSize[isFooterButton ? 'md' : 'xl']} isExit={isExit} />
      {translation && (
        <ThemedText
          fontWeight={600}
          accent="inherit"
          textAlign={isFooterButton ? 'left' : 'center'}
          lineHeight={1.2}
          numberOfLines={2}
          style={cx(!isFooterButton && !isDangerousAction && styles.tileText)}
        >
          {translate(translation)}
        </ThemedText>
      )}
    </Pressable>
  );
}

/**
 * Kept apart from the drawer so that its selectors and the filter run only while the drawer is
 * open.
 */
function InvoiceActionsDrawerContent() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const actions = useInvoicePageContext((page) => page.invoiceActionButtonTriggers);
  // With `shallowEqual`, a new list that holds the same buttons in the same order counts as
  // unchanged and causes no render.
  const offered = useSelector(getInvoiceActionButtonsWithRights, shallowEqual);
  // Buttons that would do nothing are left out. `getState` doesn't subscribe, so this is worked
  // out again only when the component renders, for instance after a change in the offered buttons
  // or the triggers.
  const buttons = offered.filter((button) => actionOfButton(store.getState(), button, actions));
  // The default matters: a button without the flag would be undefined, which equals neither true
  // nor false, and it would be missing from both groups.
  const tilesOf = (isFooter: boolean) =>
    buttons
      .filter(({ isFooterButton = false }) => isFooterButton === isFooter)
      .map((button) => <ActionTile key={button.objectId} button={button} />);
  return (
    <div data-testid="actions-drawer-scroll-view">
      <div className={styles.tiles}>{tilesOf(false)}</div>
      <div className={styles.footer}>{tilesOf(true)}</div>
    </div>
  );
}

/** All that can be done with the bill. */
export function InvoiceActionsDrawer() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const { isOpen, setOpen } = useInvoicePageContext((page) => ({
    isOpen: page.isInvoiceActionsDrawerOpen,
    setOpen: page.setInvoiceActionsDrawer,
  }));
  // The drawer itself stays mounted and is told by `open` whether to show. Its content is mounted
  // afresh on each opening.
  return (
    <Drawer
      open={isOpen}
      onClose={() => setOpen(false)}
      title="labels.posActions.posActions"
      customWidth={isMobile ? '100%' : '60%'}
    >
      {isOpen && <InvoiceActionsDrawerContent />}
    </Drawer>
  );
}

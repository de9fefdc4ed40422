/*
 * Draws one cashpoint, either as a line of columns or as a compact block of two lines. The full
 * row chooses between them and puts the pause button into both. The compact one is also used
 * alone, by the dialog on paused self-service cashpoints, which brings its own button and no
 * selection. Neither keeps state: what is shown comes from the status, and presses go to the
 * callbacks.
 */
import type { ReactNode } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Checkbox } from '@/components/controls/Checkbox';
import { Badge } from '@/components/small/Badge';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import { getPosDisplayName } from '../rules/statuses';
import type { PauseStatus } from '../types';
import { PosPauseStatusLabel } from './PosPauseStatusLabel';

/**
 * The list's header uses the same widths. Change them here and not in one place alone, or the
 * titles no longer stand above their cells.
 */
export const POS_PAUSE_COLUMN_WIDTH = { id: 100, status: 180, action: 80 };

/**
 * The callbacks take no id; the list binds them to the cashpoint of the row.
 */
interface RowProps {
  status: PauseStatus;
  isThisPos: boolean;
  isSelected: boolean;
  toggle: () => void;
  pause: () => void;
  resume: () => void;
  disabled: boolean;
}

/**
 * Flex items don't shrink below their content by default; minWidth 0 lets a long name give way
 * instead of pushing the other columns out.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 60,
    paddingBlock: sizing.spacing[20],
  },
  name: { display: 'flex', flex: 1, alignItems: 'center', gap: sizing.spacing[30], minWidth: 0 },
  id: { width: POS_PAUSE_COLUMN_WIDTH.id },
  status: { display: 'flex', justifyContent: 'center', width: POS_PAUSE_COLUMN_WIDTH.status },
  action: { display: 'flex', justifyContent: 'flex-end', width: POS_PAUSE_COLUMN_WIDTH.action },
  lines: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[20], minWidth: 0 },
  line: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

function ThisPos() {
  return <Badge type="primary" label={useTranslate()('labels.posPause.thisPos')} />;
}

type ActionProps = Pick<RowProps, 'status' | 'pause' | 'resume' | 'disabled'>;

/**
 * One button for both directions: a paused cashpoint gets 'play' and resumes, any other gets
 * 'pause'. It turns round when a new status comes in, not on the press itself.
 */
function PauseButton({ status, pause, resume, disabled }: ActionProps) {
  const { cashpointId, posPaused } = status;
  return (
    <RoundIconButton
      icon={posPaused ? 'play' : 'pause'}
      type={posPaused ? 'success' : 'primary'}
      size="small"
      label={posPaused ? 'labels.posPause.removePause' : 'labels.posPause.pausePos'}
      disabled={disabled}
      onPress={posPaused ? resume : pause}
      testID={`pauseButton-${cashpointId}`}
    />
  );
}

/**
 * Status and action are all that is required, so that a place without selection can leave the rest
 * out.
 */
interface CompactRowProps extends Pick<RowProps, 'status'> {
  action: ReactNode;
  isThisPos?: boolean;
  isSelected?: boolean;
  toggle?: () => void;
  disabled?: boolean;
}

/**
 * Without a toggle the name is plain text instead of the label of a checkbox.
 */
export function PosPauseCompactRow(props: CompactRowProps) {
  const { status, action, isThisPos = false, isSelected = false, toggle, disabled = false } = props;
  const styles = useStyles();
  // A cashpoint with id 12 and no name is called #12 here, and the second line shows the id in any
  // case.
  const name = getPosDisplayName(status);
  return (
    <div className={styles.row}>
      <div className={styles.lines}>
        <div className={styles.line}>
          {toggle ? (
            <Checkbox label={name} translateLabel={false} checked={isSelected} onChange={toggle} disabled={disabled} />
          ) : (
            <ThemedText fontWeight={600}>{name}</ThemedText>
          )}
          {isThisPos && <ThisPos />}
        </div>
        <div className={styles.line}>
          <ThemedText size="xs" accent="secondary">
            #{status.cashpointId}
          </ThemedText>
          <PosPauseStatusLabel status={status} />
        </div>
      </div>
      {action}
    </div>
  );
}

/**
 * isCompact is taken out so that the rest can be spread as it is. That rest carries pause and
 * resume, which the compact row doesn't read; they reach the button through the action.
 */
export function PosPauseRow({ isCompact, ...row }: RowProps & { isCompact: boolean }) {
  const { status, isThisPos, isSelected, toggle, disabled } = row;
  const styles = useStyles();
  if (isCompact) return <PosPauseCompactRow {...row} action={<PauseButton {...row} />} />;
  return (
    <div className={styles.row}>
      <div className={styles.name}>
        <Checkbox
          label={getPosDisplayName(status)}
          translateLabel={false}
          checked={isSelected}
          onChange={toggle}
          disabled={disabled}
        />
        {isThisPos && <ThisPos />}
      </div>
      <ThemedText size="sm" accent="secondary" textAlign="center" style={styles.id}>
        {status.cashpointId}
      </ThemedText>
      <div className={styles.status}>
        <PosPauseStatusLabel status={status} />
      </div>
      <div className={styles.action}>
        <PauseButton {...row} />
      </div>
    </div>
  );
}

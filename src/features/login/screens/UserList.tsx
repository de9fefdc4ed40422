/*
 * Shows users in a virtual list, grouped by letter with a round badge in front of each group. The
 * users are first cut into rows, each of which carries its letter, its names and the number of
 * columns, so the list can draw any row without knowing its neighbours. A pick in a tile goes
 * straight to the caller. Without rows the placeholder appears instead.
 */
import { useMemo } from 'react';
import { VirtualList } from '@/components/lists/VirtualList';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType, useOrientation } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { mapUsersToSections } from '@/features/users/rules/userSections';
import type { PosUser } from '@/features/users/types';
import { LoginPanel, Nobody } from './LoginPanel';
import { NameButton } from './NameButton';

interface UserListProps {
  users: readonly PosUser[];
  onPick: (user: PosUser) => void;
}

/**
 * Both the width of the first column and the height of the badge, which is what makes the badge a
 * circle.
 */
const LETTER_SIZE = 32;

/**
 * With two places the columns are `32px repeat(2, minmax(0, 1fr))`: the badge, then two equal
 * shares.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, places: number) => ({
  list: { flex: 1 },
  row: {
    display: 'grid',
    gridTemplateColumns: `${LETTER_SIZE}px repeat(${places}, minmax(0, 1fr))`,
    gap: 8,
    paddingInline: sizing.spacing[50],
  },
  letter: {
    display: 'flex',
    alignItems: 'center',
    alignSelf: 'center',
    justifyContent: 'center',
    gridColumn: 1,
    borderRadius: '50%',
    height: LETTER_SIZE,
    background: colors.backgroundColors.secondaryOnLighter,
  },
  first: { gridColumn: 2 },
}));

interface NameRow {
  /** Only the first row of a letter shows it. */
  letter: string;
  users: PosUser[];
  /**
   * The same in all rows, so that names line up from one row to the next.
   */
  places: number;
}

/**
 * Say two users fall under A and one under B, with two per row: A gives one row of two, B one row
 * of one, and `places` is 2 for both, so the single name keeps to half the width. Three under A
 * would give a second row with an empty letter. Without any users `Math.max` gets no arguments and
 * yields minus infinity, but then there is no row to carry it.
 */
function toRows(users: readonly PosUser[], perRow: number): NameRow[] {
  const sections = mapUsersToSections(users, perRow);
  // Where no two names share a letter, each has the row to itself.
  const places = Math.max(...sections.flatMap(({ data }) => data.map(({ length }) => length)));
  return sections.flatMap(({ title, data }) =>
    data.map((inRow, index) => ({ letter: index === 0 ? title : '', users: inRow, places })),
  );
}

/**
 * The first name is pinned to the second column. In a row without a badge the grid would otherwise
 * put it into the narrow column meant for the letter.
 */
function Row({ row: { letter, users, places }, onPick }: { row: NameRow; onPick: UserListProps['onPick'] }) {
  const styles = useStyles(places);
  return (
    <div className={styles.row}>
      {letter && (
        <ThemedText size="sm" fontWeight={600} accent="link" style={styles.letter}>
          {letter}
        </ThemedText>
      )}
      {users.map((user, index) => (
        <NameButton key={user.vxUserId} user={user} onPick={onPick} style={index === 0 ? styles.first : undefined} />
      ))}
    </div>
  );
}

/** Everybody who may log in, by the first letter of their names. */
export function UserList({ users, onPick }: UserListProps) {
  // Only the `list` style is used here, and it doesn't depend on the number of places.
  const styles = useStyles(1);
  const { sizing } = useAppTheme();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const { isPortrait } = useOrientation();
  // An upright tablet gets one name per row, since it shows two lists side by side; an upright
  // phone gets two, since its list has the full width.
  const rows = useMemo(() => toRows(users, isPortrait && !isMobile ? 1 : 2), [users, isPortrait, isMobile]);
  // Stays the same function while `onPick` does, so callers should pass a stable one to spare the
  // list needless drawing.
  const renderRow = useMemo(() => (row: NameRow) => <Row row={row} onPick={onPick} />, [onPick]);
  // A row is keyed by its first user, which works because a user stands in one row only. The
  // estimated size matches the minimum height of a name tile.
  return (
    <LoginPanel title="labels.waiter.allUsers">
      {rows.length === 0 ? (
        <Nobody icon="account-off-outline" text="labels.waiter.noUsers" />
      ) : (
        <VirtualList
          items={rows}
          itemKey={({ users: [first] }) => first?.vxUserId ?? 0}
          renderItem={renderRow}
          estimatedItemSize={64}
          gap={8}
          padding={sizing.spacing[50]}
          fadeSize={16}
          style={styles.list}
          testID="users"
        />
      )}
    </LoginPanel>
  );
}

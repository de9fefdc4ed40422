/*
 * Draws one shape of a floor plan at its stored position: the chairs, the box with its name, and
 * for a table with guests the number of bills and a status bubble. The type of the shape decides
 * whether it is a table and whether it is round; a picture from the store decides the background
 * and the text colour. Only a table can be pressed, and the press goes to the handler from
 * TablePlanContext.
 */
import { useContext } from 'react';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GraphicalFloorPlanObject } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import { TablePlanContext } from '../tablePlanContext';
import type { TableOnPlan } from '../types';
import { Chairs } from './Chairs';
import { TableStatus } from './TableStatus';
import { getBackgroundImage, getTextColorForTable } from './textures';
import type { TableAtWork } from './useTablesAtWork';

export const {
  TableRectangle: TABLE_RECTANGLE,
  TableRound: TABLE_ROUND,
  Rectangle: RECTANGLE,
  Round: ROUND,
} = GraphicalFloorPlanObject;

const DEFAULT_COLOR = '#E3B745';

const useStyles = makeThemedStyles(({ colors }) => ({
  place: { position: 'absolute' },
  table: { zIndex: 1 },
  box: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    width: '100%',
    height: '100%',
    padding: 0,
    overflow: 'hidden',
    backgroundSize: '100% 100%',
    fontSize: 16,
    fontWeight: 600,
    lineHeight: 1.1,
  },
  count: { display: 'flex', alignItems: 'center', gap: 2, borderRadius: 10, padding: '1px 6px', fontSize: 14 },
  own: { background: colors.backgroundColors.primary, color: '#fff' },
}));

interface FloorPlanShapeProps {
  shape: TableOnPlan;
  /** Its guests' bills. */
  atWork?: TableAtWork;
}

/** A table with its chairs and guests, or a piece of the room that only shows the way. */
export function FloorPlanShape({ shape, atWork }: FloorPlanShapeProps) {
  const styles = useStyles();
  const { isInvoiceTable, onTablePress } = useContext(TablePlanContext);
  // Without an imageId there is no picture, which leaves the plain background colour and black
  // text.
  const picture = useSelector(({ tables }) => (shape.imageId ? tables.tableMedia[shape.imageId] : undefined));
  // The default stands in only for an undefined colour. An empty one stays empty and gets the
  // white box with a black border below.
  const { typeId, tableId, tableName, posX, posY, width, height, color = DEFAULT_COLOR } = shape;
  const isTable = typeId === TABLE_RECTANGLE || typeId === TABLE_ROUND;
  const isRound = typeId === TABLE_ROUND || typeId === ROUND;
  const image = getBackgroundImage(picture);
  // The radius of a round shape is half its height, so one of 60 by 60 is a circle, and one 100
  // wide and 60 high has straight edges between two half circles.
  const look = {
    border: color ? 'none' : '1px solid #000',
    borderRadius: isRound ? height / 2 : 4,
    backgroundColor: color || '#fff',
    backgroundImage: image && `url("${image}")`,
    color: getTextColorForTable(picture),
  };
  // Both are needed: the press hands on the id, and the guests are found by the name.
  const isLinked = isTable && !!tableId && !!tableName;
  // The caller looks guests up by name alone, so a piece of the room that bears the name of a
  // table would otherwise show that table's bills.
  const guests = isLinked ? atWork : undefined;
  const content = (
    <>
      {tableName}
      {guests && (
        <span className={cx(styles.count, isInvoiceTable({ tableId: tableId ?? null, tableName }) && styles.own)}>
          <Icon name="receipt-long" size={16} />
          {guests.count}
        </span>
      )}
    </>
  );
  // The chairs and the bubble lie beside the box and not in it, because the box cuts off what
  // overflows and they stick out over its edges.
  return (
    <div className={cx(styles.place, isTable && styles.table)} style={{ left: posX, top: posY, width, height }}>
      <Chairs shape={shape} />
      <div style={look} className={styles.box}>
        {isTable ? (
          // One that isn't linked to a table would begin a bill that stands nowhere.
          <Pressable
            style={styles.box}
            disabled={!isLinked}
            onPress={() => onTablePress({ tableId: tableId ?? null, tableName: tableName ?? null })}
            testID={`planTable-${tableName}`}
          >
            {content}
          </Pressable>
        ) : (
          content
        )}
      </div>
      {guests && tableName && <TableStatus tableName={tableName} table={guests} />}
    </div>
  );
}

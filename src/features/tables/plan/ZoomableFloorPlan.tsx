/*
 * Lays out one floor plan in a window that clips it and takes the pointer and wheel events.
 * usePanZoom turns these into a style that moves and scales the plan as a whole, so the shapes in
 * it keep their stored positions. The bills are gathered once for all shapes, and each shape gets
 * the entry under its table name.
 */
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { emptyList } from '@/core/constants/empty';
import { useSelector } from '@/core/store/hooks';
import type { FloorPlan } from '../types';
import { FloorPlanShape } from './FloorPlanShape';
import { getBackgroundImage } from './textures';
import { usePanZoom } from './usePanZoom';
import { useTablesAtWork } from './useTablesAtWork';

/**
 * The border takes 1 pixel on each side and border-box counts it into the size, so a plan 1000
 * wide is laid out as 1002 to keep its full drawing area.
 */
const BORDER = 2;

/**
 * Without touchAction 'none' the browser would scroll or zoom the page with the same touches that
 * the handlers read.
 */
const useStyles = makeThemedStyles({
  window: { position: 'relative', flex: 1, minHeight: 0, overflow: 'hidden', touchAction: 'none', userSelect: 'none' },
  plan: {
    position: 'absolute',
    top: '50%',
    left: '50%',
    boxSizing: 'border-box',
    border: '1px solid #000',
    overflow: 'hidden',
    backgroundColor: '#fff',
    backgroundSize: '100% 100%',
  },
});

/** A room from above, as large as the screen lets it be. */
export function ZoomableFloorPlan({ floorPlan }: { floorPlan: FloorPlan }) {
  const styles = useStyles();
  const { planId, planWidth, planHeight, imageId } = floorPlan;
  const { frame, handlers, style } = usePanZoom(planWidth + BORDER, planHeight + BORDER);
  const shapes = useSelector(({ tables }) => tables.tablesOnPlan[planId] ?? emptyList);
  const image = getBackgroundImage(useSelector(({ tables }) => (imageId ? tables.tableMedia[imageId] : undefined)));
  const atWork = useTablesAtWork();
  return (
    <div ref={frame} className={styles.window} {...handlers}>
      <div className={styles.plan} style={{ ...style, backgroundImage: image && `url("${image}")` }}>
        {shapes.map((shape) => (
          <FloorPlanShape key={shape.id} shape={shape} atWork={atWork.get(shape.tableName ?? '')} />
        ))}
      </div>
    </div>
  );
}

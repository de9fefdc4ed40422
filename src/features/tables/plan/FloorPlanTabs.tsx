/*
 * Shows each floor plan of the store as a tab with a zoomable drawing in it. Choosing a tab stores
 * the id of its plan, and the active tab is worked out again from that id. If the id isn't in the
 * list, findIndex gives -1, which Math.max lifts to 0, the first tab.
 */
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setSelectedPlanId } from '../actions';
import { ZoomableFloorPlan } from './ZoomableFloorPlan';

/** The shop's rooms; the one that was looked at last comes first. */
export function FloorPlanTabs() {
  const dispatch = useDispatch();
  const floorPlans = useSelector(({ tables }) => tables.floorPlans);
  const selected = useSelector(({ tables }) => tables.selectedFloorPlanId);
  const routes = floorPlans.map((plan, index) => ({ key: String(plan.planId), title: plan.planName, index, plan }));
  return (
    <TabViewContainer
      routes={routes}
      activeIndex={Math.max(
        0,
        floorPlans.findIndex(({ planId }) => planId === selected),
      )}
      handleIndexChange={(index) => {
        // With no plan at that index nothing is stored.
        const plan = floorPlans[index];
        if (plan) dispatch(setSelectedPlanId(plan.planId));
      }}
      renderScene={({ route }) => <ZoomableFloorPlan floorPlan={route.plan} />}
      disableSwipe
      animationEnabled={false}
    />
  );
}

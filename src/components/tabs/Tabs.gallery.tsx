/*
 * Shows the tab components in three specimens: a short outlined bar, a long bar below its scenes,
 * and the segmented selector. Both containers share one scene function and differ in their routes
 * and settings. Only the selector's value is state here.
 */
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { TextInput } from '../inputs/TextInput';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { SegmentedTabSelector } from './SegmentedTabSelector';
import { TabViewContainer } from './TabViewContainer';

/**
 * Titles double as keys, so they must differ within one call.
 */
const tabsOf = (...titles: string[]) => titles.map((title, index) => ({ key: title, title, index }));
const few = tabsOf('Open', 'Closed', 'Orders for later');
/**
 * Enough tabs to make the bar scroll. Titles count from 1 and places from 0, so `activeIndex={19}`
 * shows 'Group 20'.
 */
const many = tabsOf(...Array.from({ length: 30 }, (_, index) => `Group ${index + 1}`));

const useStyles = makeThemedStyles(({ colors }) => ({
  frame: { width: '100%', height: 180, background: colors.backgroundColors.body },
  scene: { flex: 1, padding: 16, background: colors.backgroundColors.lighter },
}));

export default function TabsGallery() {
  const styles = useStyles();
  // Matches the second option, so the selector starts with a segment chosen.
  const [value, setValue] = useState('card');
  // The container calls this as a plain function, not as a component, so it must not use hooks;
  // its styles come from the gallery around it.
  const scene = ({ route }: { route: { title: string } }) => (
    <div className={styles.scene}>
      <ThemedText>Scene of {route.title}</ThemedText>
      <TextInput translateLabel={false} label={`Search in ${route.title}`} value="" />
    </div>
  );
  return (
    <>
      <Specimens name="A few, with an outline">
        <div className={styles.frame}>
          <TabViewContainer routes={few} renderScene={scene} isBorderNeeded />
        </div>
      </Specimens>
      <Specimens name="Many, the twentieth shown, the bar below">
        <div className={styles.frame}>
          <TabViewContainer routes={many} renderScene={scene} activeIndex={19} tabBarPosition="bottom" />
        </div>
      </Specimens>
      <Specimens name="Segments">
        <SegmentedTabSelector
          value={value}
          onChange={setValue}
          options={[
            { value: 'pin', label: 'PIN' },
            { value: 'card', label: 'Card' },
            { value: 'qr', label: 'A code from the back office' },
          ]}
        />
      </Specimens>
    </>
  );
}

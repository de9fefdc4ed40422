import { useContext, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { useAdyenCardReaderPreparation } from '@/features/terminals/sdk/cardReader/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { settingsTabs } from './settingsTabs';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    paddingBottom: isMobile ? 0 : sizing.spacing[60],
  },
  scene: {
    border: isMobile ? undefined : `1px solid ${colors.border.light}`,
    borderTop: 'none',
    borderRadius: isMobile ? 0 : `0 0 ${sizing.borderRadius.lg}px ${sizing.borderRadius.lg}px`,
    background: colors.backgroundColors.lighter,
  },
}));

const shownTabs = (state: RootState) => settingsTabs.filter(({ isShown }) => isShown?.(state) ?? true);
const isSameTabs = (a: readonly object[], b: readonly object[]): boolean =>
  a.length === b.length && a.every((tab, index) => tab === b[index]);

/** The settings of this device. */
export function PosActionsScreen() {
  useAdyenCardReaderPreparation();
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const tabs = useSelector(shownTabs, isSameTabs);
  const [active, setActive] = useState(tabs[0]?.key);
  const activeIndex = Math.max(
    0,
    tabs.findIndex(({ key }) => key === active),
  );
  const [isAdding, setAdding] = useState(false);
  const add = tabs[activeIndex]?.add;
  const mayAdd = useSelector((state) => !!add?.isOffered(state));
  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.settings.title',
        actions: add && mayAdd && (
          <Button label={add.label} size="small" leftIcon="add" onPress={() => setAdding(true)} />
        ),
      })}
      <TabViewContainer
        routes={tabs.map(({ key, title, Scene }, index) => ({ key, title: translate(title), index, Scene }))}
        activeIndex={activeIndex}
        handleIndexChange={(index) => setActive(tabs[index]?.key)}
        renderScene={({ route: { Scene } }) => <Scene isAdding={isAdding} setAdding={setAdding} />}
        isBorderNeeded
        sceneContainerStyle={styles.scene}
      />
    </div>
  );
}

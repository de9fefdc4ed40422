import type { ReactNode } from 'react';
import { Component } from 'react';
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { addPosErrorLog } from '@/core/log/appLogger';
import { forgetFailedScreens } from '../lazyScreens';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  screen: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[60],
    height: '100%',
    background: colors.backgroundColors.lighter,
  },
}));

function FailedScreen({ onRetry }: { onRetry: () => void }) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  return (
    <div role="alert" className={styles.screen}>
      <Icon name="alert-circle-outline" size={96} color={colors.font.error} />
      <TranslatedText value="labels.screenFailed" size="lg" fontWeight={600} />
      <Button label="labels.button.tryAgain" leftIcon="refresh" onPress={onRetry} />
    </div>
  );
}

/** A screen that can't be drawn takes nothing else with it: one press leads back to where the work begins. */
export class ScreenErrorBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(error: unknown): void {
    void addPosErrorLog(`A screen failed: ${error instanceof Error ? error.stack : error}`);
  }

  override render(): ReactNode {
    if (!this.state.hasFailed) return this.props.children;
    const retry = (): void => {
      forgetFailedScreens();
      this.setState({ hasFailed: false });
    };
    return <FailedScreen onRetry={retry} />;
  }
}

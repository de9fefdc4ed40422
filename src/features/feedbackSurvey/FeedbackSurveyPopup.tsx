/*
 * Decides in which form a survey request reaches the waiter: as an open dialog, as a banner, or as
 * a small button once it is put off. The request comes from the store, and an effect turns it into
 * the local isOpen, which the waiter can then change by hand. Closed requests are remembered
 * outside the component, so the choice outlives its unmounting.
 */
import dayjs from 'dayjs';
import { useEffect, useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { perStore } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { putSurveyOff } from './answers';
import { SurveyDialog } from './SurveyDialog';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  banner: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    alignItems: isMobile ? 'stretch' : 'center',
    justifyContent: 'space-between',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.border.blue}`,
    borderRadius: sizing.borderRadius.lg,
    padding: `${sizing.spacing[40]}px ${sizing.spacing[50]}px`,
    background: colors.backgroundColors.lighter,
  },
  buttons: { display: 'flex', justifyContent: 'flex-end', gap: sizing.spacing[30] },
  tab: { display: 'flex', justifyContent: 'flex-end' },
}));

/** Requests whose dialog was closed: it doesn't come back by itself each time that a waiter returns from a table. */
const closedRequests = perStore(() => new WeakSet<object>());

/**
 * Putting off from here goes straight to the store and the back office without opening the dialog;
 * only onRate leads there.
 */
function Banner({ onRate }: { onRate: () => void }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  return (
    <section className={styles.banner}>
      <div>
        <TranslatedText value="labels.feedbackSurvey.helpUsImprove" fontWeight={600} />
        <TranslatedText value="labels.feedbackSurvey.itOnlyTakesAFewSeconds" size="sm" accent="secondary" />
      </div>
      <div className={styles.buttons}>
        <Button
          label="labels.feedbackSurvey.rateLater"
          type="secondary"
          size="small"
          onPress={() => dispatch(putSurveyOff())}
        />
        <Button label="labels.feedbackSurvey.rateNow" size="small" onPress={onRate} />
      </div>
    </section>
  );
}

/** On the screen of open bills: asks the waiter once, and stays at hand after they have put it off. */
export function FeedbackSurveyPopup() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const request = useSelector((state) => state.waiter.feedbackRequest);
  const isAtWork = useSelector((state) => state.waiter.activeWaiter !== null);
  const [isOpen, setOpen] = useState(false);
  const { needsAnswer } = request;
  // Worked out once for each request object, so the passing of the time alone doesn't change it
  // while the screen stays open. Without a postponedUntil it is false, because dayjs(undefined) is
  // the present moment, which isn't after the one taken next.
  const isPostponed = useMemo(() => dayjs(request.postponedUntil).isAfter(dayjs()), [request]);
  // Sets isOpen both ways: a new request opens the dialog, and one that is put off or answered
  // closes it. It runs only when these values change, so a dialog that the waiter opens from the
  // small button stays open although the request is postponed.
  useEffect(
    () => setOpen(needsAnswer && !isPostponed && !closedRequests().has(request)),
    [needsAnswer, isPostponed, request],
  );
  const open = (): void => setOpen(true);
  const close = (): void => {
    // Requests are told apart by object identity, so a new object opens the dialog again even with
    // the same contents. The weak set doesn't keep old requests in memory.
    closedRequests().add(request);
    setOpen(false);
  };
  // At most one of the three shows at a time: banner and button both need a closed dialog, and
  // isPostponed chooses between them. A dialog closed without an answer leaves the banner.
  return (
    <>
      {needsAnswer && isAtWork && !isOpen && !isPostponed && <Banner onRate={open} />}
      {needsAnswer && isAtWork && !isOpen && isPostponed && (
        <div className={styles.tab}>
          <Button
            label="labels.feedbackSurvey.feedback"
            type="secondary"
            size="small"
            leftIcon="MaterialDesignIcons/emoticon-happy-outline"
            onPress={open}
          />
        </div>
      )}
      <SurveyDialog visible={needsAnswer && isOpen} onClose={close} />
    </>
  );
}

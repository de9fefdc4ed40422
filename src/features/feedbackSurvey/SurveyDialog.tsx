/*
 * Collects a rating from 1 to 5 and an optional comment, and hands the waiter's decision to one of
 * three operations: send, put off or refuse. Rating and comment live in the dialog alone until
 * they are sent, and the faces only report presses upwards. Each decision is dispatched first and
 * the parent's onClose called after it, without waiting for the back office.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { putSurveyOff, refuseSurvey, sendSurvey } from './answers';

/**
 * The order is part of the data: the rating sent is the position in this list plus one, so moving
 * or inserting a face changes the meaning of the numbers.
 */
const RATINGS: { face: IconName; label: `labels.feedbackSurvey.${'awful' | 'poor' | 'okay' | 'good' | 'great'}` }[] = [
  { face: 'MaterialDesignIcons/emoticon-angry-outline', label: 'labels.feedbackSurvey.awful' },
  { face: 'MaterialDesignIcons/emoticon-confused-outline', label: 'labels.feedbackSurvey.poor' },
  { face: 'MaterialDesignIcons/emoticon-neutral-outline', label: 'labels.feedbackSurvey.okay' },
  { face: 'MaterialDesignIcons/emoticon-happy-outline', label: 'labels.feedbackSurvey.good' },
  { face: 'MaterialDesignIcons/emoticon-excited-outline', label: 'labels.feedbackSurvey.great' },
];
/**
 * Enforced by the input field only; sendSurvey passes on whatever text it gets.
 */
const LONGEST_COMMENT = 1024;

/**
 * The transparent border reserves the two pixels that the chosen face colours in, so the faces
 * don't shift when one is pressed. A zero flex basis with minWidth 0 gives all five the same
 * width, however long their labels are.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  ratings: { display: 'flex', justifyContent: 'center', gap: sizing.spacing[isMobile ? 10 : 30] },
  rating: {
    display: 'flex',
    flex: '1 1 0',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[10],
    border: '2px solid transparent',
    borderRadius: sizing.borderRadius.md,
    minWidth: 0,
    paddingBlock: sizing.spacing[25],
    color: colors.font.primaryMuted,
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  chosen: { borderColor: colors.general.active, color: colors.general.active },
  comment: { maxHeight: 'none', '& textarea': { height: '8lh' } },
}));

/**
 * Keeps no choice of its own: the rating comes from the dialog, and null leaves every face
 * unchecked.
 */
function Ratings({ rating, onRate }: { rating: number | null; onRate: (rating: number) => void }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
  return (
    <div role="radiogroup" aria-label={translate('labels.feedbackSurvey.howWouldYouRate')} className={styles.ratings}>
      {RATINGS.map(({ face, label }, index) => {
        // The first face, awful, has index 0 and gives 1; the last, great, has index 4 and gives
        // 5.
        const value = index + 1;
        return (
          <Pressable
            key={label}
            role="radio"
            aria-checked={value === rating}
            style={cx(styles.rating, value === rating && styles.chosen)}
            onPress={() => onRate(value)}
            testID={`rating-${value}`}
          >
            <Icon name={face} size={isMobile ? 36 : 44} />
            <TranslatedText value={label} size="sm" accent="inherit" numberOfLines={1} />
          </Pressable>
        );
      })}
    </div>
  );
}

/** How a waiter likes the till, in two presses. */
export function SurveyDialog({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  // Null means that no face has been pressed yet, and keeps the send button disabled.
  const [rating, setRating] = useState<number | null>(null);
  const [comment, setComment] = useState('');
  // Given to the modal as its resetState, so that a rating or comment from one request isn't
  // carried over to the next.
  const forget = (): void => {
    setRating(null);
    setComment('');
  };
  // Builds a press handler from an answer. The answers start their requests without awaiting them,
  // so the dialog closes at once, even if sending fails later.
  const closeAfter = (answer: () => void) => (): void => {
    answer();
    onClose();
  };
  // There are four ways out. Cancel refuses the survey for good, the secondary button puts it off
  // by a day, and the primary one sends it. Closing through onClose alone tells the back office
  // nothing, and the request stays unanswered. The null check in the primary handler also narrows
  // the type to the number that sendSurvey needs.
  return (
    <ConfirmModal
      visible={visible}
      title="labels.feedbackSurvey.helpUsImprove"
      dismissable={false}
      alwaysShowClose
      resetState={forget}
      onClose={onClose}
      customFooterComponent={
        <Button label="labels.feedbackSurvey.cancel" type="text" onPress={closeAfter(() => dispatch(refuseSurvey()))} />
      }
      secondaryButtonLabel="labels.feedbackSurvey.rateLater"
      onSecondaryPress={closeAfter(() => dispatch(putSurveyOff()))}
      primaryButtonLabel="labels.feedbackSurvey.send"
      primaryDisabled={rating === null}
      onPrimaryPress={closeAfter(() => rating !== null && dispatch(sendSurvey(rating, comment)))}
    >
      <div className={styles.form}>
        <TranslatedText value="labels.feedbackSurvey.howWouldYouRate" as="p" fontWeight={600} textAlign="center" />
        <Ratings rating={rating} onRate={setRating} />
        <TextInput
          label="labels.feedbackSurvey.commentDescription"
          multiline
          maxLength={LONGEST_COMMENT}
          value={comment}
          onTextChange={(_, text) => setComment(text)}
          style={styles.comment}
        />
      </div>
    </ConfirmModal>
  );
}

import { useState } from 'react';
import { Stepper } from '@/components/dialogs/Stepper';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { getStateValue } from '@/features/statistics/rules/questions';
import type { EnabledStatistic } from '@/features/statistics/types';
import { useTranslate } from '@/translations/useTranslate';
import { PersonsCountModal } from './PersonsCountModal';
import type { StatisticsAnswers } from './rules/answers';
import { isAnswered } from './rules/answers';

const COUNTS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '10'];

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  questions: { display: 'flex', gap: sizing.spacing[60] },
  question: { display: 'flex', flex: '1 1 0', flexDirection: 'column', gap: sizing.spacing[30], minWidth: 0 },
  title: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  number: {
    flexShrink: 0,
    borderRadius: '50%',
    width: 28,
    background: colors.backgroundColors.secondaryOnLighter,
    lineHeight: '28px',
  },
  points: { marginBottom: sizing.spacing[40] },
  choices: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  counts: { display: 'grid', gridTemplateColumns: 'repeat(5, 1fr)', gap: sizing.spacing[20] },
  count: { paddingInline: 0 },
  countText: { flex: 1, textAlign: 'center' },
}));

/** Its colour tells which number is chosen; a mark would take the room of the number. */
const noMark = () => null;

interface ChoiceProps {
  answer: string;
  choose: (answer: string) => void;
}

function GuestCount({ answer, choose }: ChoiceProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const [isTyping, setTyping] = useState(false);
  const other = translate('labels.statistics.chooseAnotherNumber');
  return (
    <div className={styles.choices}>
      <SelectableListItem
        icon="settings"
        title={answer || other}
        subtitle={answer ? other : undefined}
        selected={!!answer && !COUNTS.includes(answer)}
        hideUnselectedMarker
        onSelect={() => setTyping(true)}
      />
      <div className={styles.counts}>
        {COUNTS.map((count) => (
          <SelectableListItem
            key={count}
            title={count}
            selected={count === answer}
            customRightIconRenderer={noMark}
            onSelect={() => choose(count)}
            style={styles.count}
            titleStyles={styles.countText}
          />
        ))}
      </div>
      {isTyping && (
        <PersonsCountModal
          value={answer}
          onConfirm={(count) => {
            choose(count);
            setTyping(false);
          }}
          onClose={() => setTyping(false)}
        />
      )}
    </div>
  );
}

function OwnQuestion({ values, answer, choose }: ChoiceProps & Pick<EnabledStatistic, 'values'>) {
  const styles = useStyles();
  return (
    <div className={styles.choices}>
      {values?.map((value) => (
        <SelectableListItem key={value} title={value} selected={value === answer} onSelect={() => choose(value)} />
      ))}
    </div>
  );
}

interface ClientCountStatisticsSelectorProps {
  /** Of `useInvoiceStatisticsConfigs`. */
  questions: readonly EnabledStatistic[];
  answers: StatisticsAnswers;
  onAnswer: (given: Partial<StatisticsAnswers>) => void;
  /** A phone asks one question after the other, with buttons of its own below them: the dialog around it has none. */
  handleConfirm: () => unknown;
  isConfirmEnabled: boolean;
  /** Leads away from the first question. */
  onCancel?: () => void;
  /** The questions were asked before: each may stay as it is. */
  isEdit?: boolean;
}

type QuestionsProps = ClientCountStatisticsSelectorProps & { titleOf: (question: EnabledStatistic) => string };

function Choices({ question, answers, onAnswer }: QuestionsProps & { question: EnabledStatistic }) {
  const field = getStateValue(question.keyword);
  const choice = { answer: answers[field], choose: (answer: string) => onAnswer({ [field]: answer }) };
  return question.values ? <OwnQuestion {...choice} values={question.values} /> : <GuestCount {...choice} />;
}

function OneByOne(props: QuestionsProps) {
  const { questions, answers, onCancel, isEdit = false, titleOf } = props;
  const styles = useStyles();
  const [at, setAt] = useState(0);
  const question = questions[at];
  if (!question) return null;
  return (
    <Stepper
      steps={questions.map((each) => ({ key: each.keyword, title: titleOf(each) }))}
      translateStepTitle={false}
      activeStep={at + 1}
      stepPointsRowStyles={styles.points}
      handleBack={() => setAt(at - 1)}
      handleNext={() => setAt(at + 1)}
      nextDisabled={!isEdit && !isAnswered(question, answers)}
      onConfirm={props.handleConfirm}
      confirmDisabled={!props.isConfirmEnabled}
      enableCancelBtn={!!onCancel}
      onCancel={onCancel}
    >
      <Choices key={question.keyword} {...props} question={question} />
    </Stepper>
  );
}

function SideBySide(props: QuestionsProps) {
  const styles = useStyles();
  return (
    <div className={styles.questions}>
      {props.questions.map((question, index) => (
        <section key={question.keyword} className={styles.question}>
          <h3 className={styles.title}>
            <ThemedText fontWeight={600} textAlign="center" style={styles.number}>
              {index + 1}
            </ThemedText>
            <ThemedText size="lg" fontWeight={600}>
              {props.titleOf(question)}
            </ThemedText>
          </h3>
          <Choices {...props} question={question} />
        </section>
      ))}
    </div>
  );
}

/** How many guests a bill is for, and what else the shop wants to know of them. */
export function ClientCountStatisticsSelector(props: ClientCountStatisticsSelectorProps) {
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const titleOf = ({ values, textValue }: EnabledStatistic): string =>
    values ? (textValue ?? '') : translate('labels.statistics.clients');
  return isMobile ? <OneByOne {...props} titleOf={titleOf} /> : <SideBySide {...props} titleOf={titleOf} />;
}

import { ORDER_STATUS_GROUP } from '@/features/kds/rules/states';

const { NEW, CANCELED, REFUSED, IN_PROCESS, ON_HOLD, READY, HANDED_OVER } = ORDER_STATUS_GROUP;

type Pair = readonly [light: string, dark: string];
interface Look {
  strip: Pair;
  border: Pair;
}

const canceled: Look = { strip: ['#FFB7B7', '#E3A0A0'], border: ['#E07878', '#E16A6A'] };
const done: Look = { strip: ['#B0F2B2', '#94D196'], border: ['#6FC171', '#5BA75D'] };
const unknown: Look = { strip: ['#FFF', '#FFF'], border: ['#FFF', '#FFF'] };

const looks: Readonly<Record<number, Look>> = {
  [NEW]: { strip: ['#F2ECB0', '#E2DA8D'], border: ['#CBC265', '#B4AB4E'] },
  [CANCELED]: canceled,
  [REFUSED]: canceled,
  [IN_PROCESS]: { strip: ['#FFD7AE', '#F1B476'], border: ['#DE9A54', '#C6823C'] },
  [ON_HOLD]: { strip: ['#FF8000', '#E07500'], border: ['#BE5F00', '#AA5500'] },
  [READY]: done,
  [HANDED_OVER]: done,
};

const lookOf = (group: number): Look => looks[group] ?? unknown;

export const getRowColorByOrderStatus = (group: number, isDark: boolean): string => lookOf(group).strip[isDark ? 1 : 0];
export const getRowBorderColorByOrderStatus = (group: number, isDark: boolean): string =>
  lookOf(group).border[isDark ? 1 : 0];

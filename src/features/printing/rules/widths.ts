import type { RootState } from '@/core/store/state';
import type { Device } from '@/features/devices/types';
import type { Keywords } from '../layout/keywords';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import type { DriverTable, OutputList, Token } from '../layout/tokens';
import { isBraced } from '../layout/tokens';
import { isPicturePrinter } from './printerDriver';

/** A till of this system, which fits a receipt to its own printer; the older ones get bytes. */
export const takesLists = ({ cashpoint }: RootState, destinationPos: number | null | undefined): boolean =>
  cashpoint.cashPoints.some(({ cashpointId }) => cashpointId === destinationPos);

/** Whoever draws or prints the receipt elsewhere works out its widths there. */
export const keepsWidths = (state: RootState, device: Device): boolean =>
  isPicturePrinter(device) || takesLists(state, device.destinationCashpoint);

/** What guests get one by one needs papers of its own there: a picture is a single paper, and another till may make one. */
export const cutsOnlyAtEnd = keepsWidths;

/** A receipt that was built for another kind of printer, as this one prints it. */
export function fitToPrinter(receipt: Readonly<OutputList>, driver: DriverTable): OutputList {
  const texts: Record<Token, string> = {};
  const tokens = receipt.map((element, at) => {
    if (isBraced(element)) return element;
    const name: Token = `{text ${at}}`;
    texts[name] = element;
    return name;
  });
  return new ReceiptBuilder(tokens, [], { ...(texts as Keywords), beepEnabled: true }, driver).build();
}

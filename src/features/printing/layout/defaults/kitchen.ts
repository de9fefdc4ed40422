/*
 * Two built-in layouts for kitchen paper, one for an order and one for a call to begin a course.
 * Both start with PLAIN, since a printer goes on in the font and on the side of the paper before,
 * and both feed four empty lines before the cut. byPlace then keys the tokens by position, so
 * ['a', 'b'] becomes { '0': 'a', '1': 'b' }.
 */
import { block, byPlace, emptyLines, line, PLAIN } from './lines';

/**
 * What stands between {ROWS} and {/ROWS} comes out once for each product, the lines around it once
 * for the paper.
 */
export const defaultKitchenReceiptLayout = {
  receiptRows: byPlace([
    ...PLAIN,
    '{Beep}',
    ...line('{FontB}', 'Arve:', '{Invoice}'),
    ...block('queueNumberBlock', ...line('Järjekorranumber:', '{queueNumber}')),
    ...line('{Font}', '{feature}'),
    ...line('{firstName}', '{SPACE}', '{lastName}'),
    ...line('KASSA:', '{POSName}'),
    ...line('{HFont}', 'AEG:', '{now}'),
    ...block('DEL', ...line('{<>20}', '!!! TÜHISTATUD !!!')),
    ...line('{Line48}', '{HFont}'),
    ...block(
      'ROWS',
      ...line('{productName}', '{SPACE}', '{>07}', '{printQuant}', '{SPACE}', '{>04}', '{productUnit}'),
      ...line('{rowFeature}'),
    ),
    '{Font}',
    ...emptyLines(4),
    '{fCut}',
  ]),
};

/** Asks the kitchen to begin with a course. */
export const mealCourseKitchenLayout = {
  receiptRows: byPlace([
    ...PLAIN,
    '{Beep}',
    ...line('{HWFontB}', '{TRANSLATE_TABLE}', '{SPACE}', '{tableID}'),
    ...line('{Font}', '{TRANSLATE_FEATURE}', '{SPACE}', '{feature}'),
    ...line('{Font}', '{firstName}', '{SPACE}', '{lastName}'),
    ...line('{Font}', '{TRANSLATE_TIME}', '{SPACE}', '{now}'),
    ...line('{HWFontB}', '{TRANSLATE_PREPARE_COURSE}'),
    ...line('{Font}', '*'.repeat(40)),
    ...block(
      'ROWS',
      ...line('{HWFontBU}', '{mealCourse}', '{mealCourseRowFont}', '{printQuant}', '{SPACE}', '{productName}'),
      '{Font}',
      '{rowFeature}',
    ),
    '{Font}',
    ...emptyLines(4),
    '{fCut}',
  ]),
};

import { css } from '@emotion/css';
import { useTranslate } from '@/translations/useTranslate';

/** Any scanner reads it: an EAN-13 without a product. */
export const EXAMPLE_BARCODE = '8313407863270';

/** Bar, gap, bar and so on, each so many units wide. */
const WIDTHS = [...'11114111222141123111123131211111121311141411212213123211111'].map(Number);
const QUIET_ZONE = 11;
const TOTAL = WIDTHS.reduce((sum, width) => sum + width, 2 * QUIET_ZONE);

let left = QUIET_ZONE;
const path = WIDTHS.map((width, index) => {
  const bar = index % 2 === 0 ? `M${left} 5h${width}v40h${-width}z` : '';
  left += width;
  return bar;
}).join('');

/** Black on white in every theme, and wide enough for whole dots also where the page is drawn smaller. */
const picture = css({ width: 4 * TOTAL, maxWidth: '100%', background: '#fff' });

export function ExampleBarcode() {
  const translate = useTranslate();
  return (
    <svg
      viewBox={`0 0 ${TOTAL} 50`}
      role="img"
      aria-label={translate('labels.hardware.scanBarcode')}
      className={picture}
    >
      <path d={path} fill="#000" />
    </svg>
  );
}

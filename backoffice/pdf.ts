/*
 * Writes a bill as a PDF of a single page, without a library. The lines become one text stream,
 * the objects are strung together while their starts are noted, and the closing table is built
 * from those starts.
 */
import type { Header, Row } from './bills';

/**
 * Backslashes and brackets would end or bend a PDF string. Other characters outside printable
 * ASCII become "?", which keeps one character to one byte, so string lengths serve as byte counts
 * below.
 */
const literal = (text: string) => text.replace(/[\\()]/g, '\\$&').replace(/[^\x20-\x7e]/g, '?');

/** A bill on one plain page. */
export function billPdf(
  { invoiceNo, closed, invoiceSum, currency }: Header,
  rows: readonly (Row & { productName: string; finalPrice: number })[],
): Buffer {
  const lines = [
    `Invoice ${invoiceNo}`,
    `Closed: ${closed ?? '-'}`,
    '',
    ...rows.map(({ quantity, productName, finalPrice }) => `${quantity} x ${productName}: ${finalPrice.toFixed(2)}`),
    '',
    `Total: ${invoiceSum.toFixed(2)} ${currency}`,
  ];
  const text = `BT /F1 11 Tf 14 TL 60 780 Td ${lines.map((line) => `(${literal(line)}) Tj T*`).join(' ')} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  let file = '%PDF-1.4\n';
  // The file grows inside this map, so each start is the length just before its object is added.
  const starts = objects.map((content, index) => {
    const start = file.length;
    file += `${index + 1} 0 obj${content}endobj\n`;
    return start;
  });
  // PDF wants exactly 20 bytes an entry, hence the padding and the space before the line end.
  const table = starts.map((start) => `${String(start).padStart(10, '0')} 00000 n \n`).join('');
  // Five objects and the free entry 0 make 6.
  const size = objects.length + 1;
  file += `xref\n0 ${size}\n0000000000 65535 f \n${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
  return Buffer.from(file, 'latin1');
}

/*
 * Shows the QR code at two sizes: 150 with a short value, 256 with a longer one in JSON.
 */
import { Specimens } from '../gallery/Specimens';
import { QrCode } from './QrCode';

export default function QrCodeGallery() {
  return (
    <Specimens name="On a phone, and on larger screens">
      <QrCode value="1000001" size={150} label="Invoice" />
      <QrCode value={JSON.stringify({ invoice: '1000001', table: '5', sum: '25.40' })} size={256} label="Invoice" />
    </Specimens>
  );
}

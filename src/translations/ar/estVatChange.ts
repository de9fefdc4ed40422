/*
 * Arabic wording of the warning about an outdated 20% Estonian VAT rate on a product.
 */
import type { FinishedTranslation } from '../key';

export const estVatChange: FinishedTranslation['estVatChange'] = {
  warning:
    'ما زال هذا المنتج بنسبة ضريبة القيمة المضافة الإستونية القديمة 20%. حدّث البيانات. إذا بقيت هذه الرسالة، فصحّح النسبة في لوحة التحكم.',
  mute: 'إخفاء الآن',
};

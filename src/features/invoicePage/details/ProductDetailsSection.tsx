/*
 * Lists the product's information fields in a box and shortens long texts to a preview that can be
 * opened. The rules for which fields there are and how a text is cut come from the catalogue; this
 * code only picks the preview length for the device and remembers what is open.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ProductInfoField } from '@/features/catalog/rules/productInfo';
import {
  getInfoFieldDisplayText,
  getProductInfoFields,
  PRODUCT_INFO_PREVIEW_LENGTH,
  PRODUCT_INFO_PREVIEW_LENGTH_MOBILE,
} from '@/features/catalog/rules/productInfo';
import type { Product } from '@/features/catalog/types';
import { DetailSection } from './DetailSection';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  box: {
    borderRadius: sizing.borderRadius.md,
    paddingInline: sizing.spacing[40],
    background: colors.backgroundColors.lighter,
  },
  field: {
    paddingBlock: sizing.spacing[25],
    '& + &': { borderTop: `1px solid ${colors.border.light}` },
  },
  more: { paddingInline: 0 },
}));

function Field({ info: { key, value } }: { info: ProductInfoField }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Each field has its own state, so opening one leaves the others as they are.
  const [isExpanded, expand] = useState(false);
  // The same length is used for cutting the text and for deciding on the button, so the two agree.
  // A text of exactly this length gets no button; one character more does.
  const previewLength = isMobile ? PRODUCT_INFO_PREVIEW_LENGTH_MOBILE : PRODUCT_INFO_PREVIEW_LENGTH;
  return (
    <div className={styles.field}>
      <TranslatedText value={`labels.productDetails.${key}`} size="sm" accent="secondary" />
      <ThemedText>{getInfoFieldDisplayText(value, isExpanded, previewLength)}</ThemedText>
      {value.length > previewLength && (
        <Button
          type="text"
          size="small"
          label={isExpanded ? 'labels.productDetails.showLess' : 'labels.productDetails.showMore'}
          aria-expanded={isExpanded}
          onPress={() => expand(!isExpanded)}
          style={styles.more}
        />
      )}
    </div>
  );
}

/** What a waiter can tell a guest who asks about the dish. */
export function ProductDetailsSection({ product }: { product: Product | undefined }) {
  const styles = useStyles();
  // The product may be undefined, for instance when the row's product isn't in the catalogue, and
  // is passed on as such.
  const fields = getProductInfoFields(product);
  // Returns before the section is drawn, so no heading stands over an empty box.
  if (fields.length === 0) return null;
  return (
    <DetailSection title="labels.productDetails.title">
      <div className={styles.box}>
        {fields.map((info) => (
          <Field key={info.key} info={info} />
        ))}
      </div>
    </DetailSection>
  );
}

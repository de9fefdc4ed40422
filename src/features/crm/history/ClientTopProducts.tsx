import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { PurchasesOfPeriod } from './PurchasesOfPeriod';
import type { Buyer } from './salesOfClient';
import { loadClientTop } from './salesOfClient';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  table: {
    width: '100%',
    borderCollapse: 'collapse',
    '& th, & td': { padding: sizing.spacing[25], textAlign: 'left' },
    '& tbody tr:nth-of-type(odd)': { background: colors.backgroundColors.lighter },
  },
}));

/** What a client likes to buy. */
export function ClientTopProducts({ buyer }: { buyer: Buyer }) {
  const styles = useStyles();
  return (
    <PurchasesOfPeriod buyer={buyer} load={loadClientTop}>
      {(products) => (
        <table className={styles.table}>
          <thead>
            <tr>
              {(['labels.productName', 'labels.quantity', 'labels.receipts.sum'] as const).map((label) => (
                <th key={label} scope="col">
                  <TranslatedText value={label} size="sm" accent="secondary" />
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {products.map(({ productId, productName, quantitySold, mainUnit, amountSold }) => (
              <tr key={productId}>
                <td>
                  <ThemedText>{productName}</ThemedText>
                </td>
                <td>
                  <ThemedText>{`${quantitySold} ${mainUnit || '*'}`}</ThemedText>
                </td>
                <td>
                  <ThemedText>{moneyText(amountSold)}</ThemedText>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </PurchasesOfPeriod>
  );
}

import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';

const useStyles = makeThemedStyles(({ sizing }) => ({
  logo: { borderRadius: sizing.borderRadius.sm, width: 260, maxWidth: '100%', height: 75, background: '#FFF' },
}));

const NAMES = { et: ['Arengufondi', 'toetusel'], other: ['Supported by the', 'Development Fund'] };

/** Who helped to pay for the till wants to be named, on white, in the country's own words or in English. */
export function FundingLogo() {
  const styles = useStyles();
  const isEstonian = useSelector((state) => state.translations.currentLanguage === 'et');
  const [first, second] = NAMES[isEstonian ? 'et' : 'other'];
  return (
    <svg role="img" aria-label={`${first} ${second}`} viewBox="0 0 260 75" className={styles.logo}>
      <circle cx="44" cy="37.500" r="21" fill="none" stroke="#223B73" strokeWidth="3" />
      <path d="M32 47V38m8 9V32m8 15V35m8 12V27" stroke="#223B73" strokeWidth="4" strokeLinecap="round" />
      <g fill="#223B73" fontFamily="'IBM Plex Sans Variable', sans-serif" fontSize="16" fontWeight="600">
        <text x="80" y="34">
          {first}
        </text>
        <text x="80" y="54">
          {second}
        </text>
      </g>
    </svg>
  );
}

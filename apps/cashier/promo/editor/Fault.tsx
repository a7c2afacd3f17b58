import type { PromoDraftError } from '@meradin/domain/promo/draft/validateDraft';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { TimesFault } from './offerTimes';

export function Fault({ name }: { name: PromoDraftError | 'rentalTargets' | TimesFault }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Text role="alert" style={[styles.fault, { color: theme.tonesRose.fg }]}>
      {t(`promoEditor.fault.${name}`)}
    </Text>
  );
}

const styles = StyleSheet.create({ fault: { fontSize: 13, lineHeight: 18, fontWeight: '700' } });

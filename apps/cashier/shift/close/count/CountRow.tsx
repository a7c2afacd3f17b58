import { formatNumber } from '@meradin/domain/money/formatIDR';
import { RECEH_DENOM_KEY } from '@meradin/domain/shift/drawerCount';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { NoteMark } from '../../../payment/NoteMark';

/** A note with its pieces, or the loose change with its amount. */
export const CountRow = memo(function CountRow(props: {
  row: string;
  pieces: number;
  isSelected: boolean;
  onSelect: (row: string) => void;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, pieces, isSelected } = props;
  const isLoose = row === RECEH_DENOM_KEY;
  const name = isLoose ? t('closeShift.r4.receh') : formatNumber(Number(row));
  const amount = isLoose ? pieces : pieces * Number(row);
  const faint = { color: pieces ? theme.text : theme.textMuted };
  return (
    <Press
      testID={`count-${row}`}
      label={isLoose ? [t('closeShift.rechA11y'), formatNumber(amount)].join(' ') : `${name} × ${pieces}`}
      selected={isSelected}
      disabled={props.disabled}
      onPress={() => props.onSelect(row)}
      onReach={() => props.onSelect(row)}
      style={[
        styles.row,
        {
          backgroundColor: theme.surface,
          borderColor: isSelected ? theme.brand : theme.surface,
          boxShadow: theme.liftShadow,
        },
      ]}
    >
      <View style={styles.mark}>
        {isLoose ? <I.Coin color={theme.textMuted} /> : <NoteMark denom={Number(row)} height={18} />}
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {!isLoose && <Text style={[styles.pieces, faint]}>{`× ${pieces}`}</Text>}
      <Text numberOfLines={1} style={[styles.amount, faint]}>
        {formatNumber(amount)}
      </Text>
    </Press>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
    borderWidth: 2,
  },
  mark: { width: 34, alignItems: 'center' },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  pieces: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  amount: {
    minWidth: 72,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: '600',
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
});

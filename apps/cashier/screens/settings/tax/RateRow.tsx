import { percentOf } from '@meradin/domain/bill/outletCharges';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { FilterChip } from '../../../kit/controls/FilterChip';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { offeredPlatforms } from '../../../order/salesPlatform';
import {
  CHARGES,
  type Charge,
  isChargedOn,
  orderTypeName,
  pctLabel,
  RATE_NAME_KEYS,
  type RateField,
  type TaxChange,
  type TaxedOrderType,
} from './taxChange';

/** One tax or charge: how much, and on which orders. */
export function RateRow(props: {
  outlet: Outlet;
  field: RateField;
  canEdit: boolean;
  last?: boolean;
  onEdit: () => void;
  onChange: (change: TaxChange) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { outlet, field, canEdit } = props;
  const name = t(RATE_NAME_KEYS[field]);
  const percent = percentOf(outlet[field]);
  const value = percent > 0 ? pctLabel(percent) : t('settings.tax.off');
  const charge = (Object.keys(CHARGES) as Charge[]).find((each) => CHARGES[each].rate === field);
  const showsTypes = charge && percent > 0 && outlet.vertical === 'fnb';
  const types: readonly TaxedOrderType[] = [
    ...(['dine_in', 'takeaway', 'delivery'] as const),
    ...offeredPlatforms(outlet.sales_platforms),
  ];
  return (
    <View style={!props.last && [styles.rule, { borderColor: theme.rowRule }]}>
      <SettingsRow label={name} desc={t(`settings.tax.about.${field}`)} last={!showsTypes} controlEnd>
        {canEdit ? (
          <GhostButton accessibilityLabel={`${name} ${value}`} onPress={props.onEdit}>
            {value}
          </GhostButton>
        ) : (
          <Text style={styles.value}>{value}</Text>
        )}
      </SettingsRow>
      {showsTypes && (
        <SettingsRow label={t('settings.tax.appliesTo', { name })} last controlEnd>
          {canEdit ? (
            <View style={styles.types}>
              {types.map((orderType) => {
                const on = isChargedOn(outlet, charge, orderType);
                return (
                  <FilterChip
                    key={orderType}
                    label={orderTypeName(t, orderType)}
                    active={on}
                    onPress={() => props.onChange({ kind: 'type', charge, orderType, on: !on })}
                  />
                );
              })}
            </View>
          ) : (
            <Text style={[styles.value, styles.plain]}>
              {types
                .filter((type) => isChargedOn(outlet, charge, type))
                .map((type) => orderTypeName(t, type))
                .join(', ') || t('settings.tax.off')}
            </Text>
          )}
        </SettingsRow>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rule: { borderBottomWidth: 1 },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  plain: { flexShrink: 1 },
  types: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

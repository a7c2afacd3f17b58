import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCapMode } from '../../session/permissions/useCan';
import { shiftCashMode } from '../cashCount';
import { useOutletCashMode } from '../outletCashMode';
import { useShift } from '../ShiftContext';
import { MOVEMENT_KINDS } from './movementKinds';
import { type DrawerSheet, openDrawerSheet } from './openDrawerSheet';

interface Action {
  sheet: DrawerSheet;
  icon: IconComponent;
  titleKey: string;
  subKey: string;
}

const EXPENSE: Action = {
  sheet: 'expense',
  icon: I.Receipt,
  titleKey: 'phone.shift.row.expenseTile',
  subKey: 'phone.shift.row.expenseSub',
};

const COUNT: Action = {
  sheet: 'count',
  icon: I.Coin,
  titleKey: 'closeShift.title.count',
  subKey: 'till.count.sub',
};

/** What can be done with the money beside the sales. */
export function DrawerActions({ isRow = false }: { isRow?: boolean }) {
  const payOut = useCapMode('cash.pay_out');
  const noSale = useCapMode('cash.drawer.open_no_sale');
  const { shift } = useShift();
  const outletMode = useOutletCashMode(shift?.outlet_id);
  const takesCash = shiftCashMode(shift?.cash_drawer_mode, outletMode) === 'counted';
  const actions: (Action | false)[] = [
    { sheet: 'pay_in', ...MOVEMENT_KINDS.pay_in },
    payOut !== 'deny' && { sheet: 'pay_out', ...MOVEMENT_KINDS.pay_out },
    { sheet: 'drop', ...MOVEMENT_KINDS.drop },
    noSale !== 'deny' && { sheet: 'no_sale', ...MOVEMENT_KINDS.no_sale },
    takesCash && COUNT,
    EXPENSE,
  ];
  return (
    <View style={[styles.grid, isRow && styles.row]}>
      {actions.map((action) => action && <Tile key={action.sheet} isRow={isRow} {...action} />)}
    </View>
  );
}

function Tile({ sheet, icon: Icon, titleKey, subKey, isRow }: Action & { isRow: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Press
      testID={`drawer-${sheet}`}
      label={t(titleKey)}
      hint={t(subKey)}
      onPress={() => openDrawerSheet(sheet)}
      style={[
        styles.tile,
        isRow && styles.small,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
      ]}
    >
      <Icon size={20} color={theme.textSub} />
      <View style={!isRow && styles.texts}>
        <Text numberOfLines={2} style={[styles.title, isRow && styles.smallTitle]}>
          {t(titleKey)}
        </Text>
        {!isRow && (
          <MutedText numberOfLines={3} style={styles.sub}>
            {t(subKey)}
          </MutedText>
        )}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Two in a row; the last one alone takes it all.
  tile: {
    flexGrow: 1,
    flexBasis: '40%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingVertical: 12,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  row: { flexWrap: 'nowrap' },
  small: { flexBasis: 0, flexDirection: 'column', justifyContent: 'center', gap: 6, paddingHorizontal: 8 },
  smallTitle: { fontSize: 14, lineHeight: 18, textAlign: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 17 },
});

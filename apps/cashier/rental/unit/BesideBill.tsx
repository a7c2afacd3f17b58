import { View } from 'react-native';
import type { ActiveTab } from '../../api/bills/tabsView';
import { BillRow } from '../../bills/BillRow';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What stands apart at a unit: a friend has ordered, or others have left it unpaid. */
export function BesideBill({ bill, code, onPress }: { bill: ActiveTab; code: string; onPress: () => void }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  return (
    <View>
      <Text style={{ fontSize: 13, lineHeight: 18, fontWeight: '500', color: tonesGold.fg }}>
        {t('tableBills.otherOpenTpl', { code, n: 1 })}
      </Text>
      <BillRow bill={bill} isFirst sharesTable onPress={onPress} />
    </View>
  );
}

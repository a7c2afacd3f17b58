/*
 * Lists the drawers that are open now, each with its outlet, the cashier and since when, and the
 * amount expected in it where that is known. clockThere puts each opening time on the clock of
 * that drawer's own outlet, as the drawers may stand in different zones.
 */
import { OUTLET_ZONES, ZONE_NAMES, zoneOffsetMin } from '@meradin/domain/outlet/timeZone';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useLocale, useT } from '../i18n/I18nProvider';
import { fmtWall } from '../kit/format/clock';
import { Rupiah } from '../kit/text/Rupiah';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** By the clock there, which is said where this device has another one. */
function clockThere(at: string, outletId: string, locale: string): string {
  const offset = outletUtcOffsetMin(outletId);
  // Found by offset alone, for its name. When no listed zone has this offset, the time is shown
  // without one.
  const zone = OUTLET_ZONES.find((each) => zoneOffsetMin(each) === offset);
  // JavaScript gives the device's offset with the opposite sign, hence the minus: a device at
  // UTC+7 reports -420, which becomes 420. An outlet at 420 then shows the bare time, and one at
  // 480 has its zone named after it.
  const time = fmtWall(Date.parse(at), offset, locale);
  return zone && offset !== -new Date().getTimezoneOffset() ? `${time} ${ZONE_NAMES[zone]}` : time;
}

/** Who stands at a drawer right now, and what should be in it. */
export function OpenDrawers({ drawers }: { drawers: DashboardAttention['open_drawers'] }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const head = [styles.small, { color: theme.textSub }];
  // One known amount is enough for the heading of that column; rows without theirs stay blank.
  // Comparing with undefined matters, as a drawer that should hold 0 is known too and must show
  // it.
  const isKnown = drawers.some(({ expected_minor }) => expected_minor !== undefined);
  return (
    <View testID="dasbor-drawers">
      <View style={styles.row}>
        <Text role="heading" style={head}>
          {t('dasbor.drawers')}
        </Text>
        {isKnown && <Text style={head}>{t('dasbor.expected')}</Text>}
      </View>
      {drawers.map(({ id, outlet_id, outlet_name, cashier_name, opened_at, expected_minor }, index) => (
        <View
          key={id}
          style={[styles.row, styles.drawer, index > 0 && [styles.next, { borderTopColor: theme.rowRule }]]}
        >
          <View style={styles.who}>
            <Text numberOfLines={1} style={styles.name}>
              {outlet_name}
            </Text>
            <SubText numberOfLines={1} style={styles.small}>
              {t('dasbor.sinceTpl', {
                name: cashier_name,
                time: clockThere(opened_at, outlet_id, locale),
              })}
            </SubText>
          </View>
          {expected_minor !== undefined && <Rupiah amount={expected_minor} style={styles.name} />}
        </View>
      ))}
    </View>
  );
}

/**
 * `next` goes on each row but the first, so the lines run between drawers and not under the
 * heading.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  drawer: { minHeight: 60, paddingVertical: 8 },
  next: { borderTopWidth: 1 },
  who: { flexShrink: 1 },
  name: { fontSize: 15, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});

import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { GateFrame, useGateLayout } from './GateFrame';
import { PIN_COLUMN_WIDTH, pinColumnMetrics } from './gateLayout';
import { gateSlots } from './gateSlots';
import { greetingKey, nowLine } from './greeting';
import { loadLastPinStaffId } from './lastPinStaff';
import { PinColumn } from './PinColumn';
import { StaffRow } from './StaffRow';
import { useMinute } from './useMinute';
import { usePinEntry } from './usePinEntry';
import { useRoster } from './useRoster';

/** The tablet's gate: faces at the left, the PIN at the right. */
export function Login({ onSignOut }: { onSignOut: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const layout = useGateLayout();
  const now = useMinute();
  const roster = useRoster();
  const [selectedId, setSelectedId] = useState(loadLastPinStaffId);
  const selected = roster.staff.find(({ id }) => id === selectedId);
  const entry = usePinEntry(selected);

  return (
    <GateFrame
      layout={layout}
      onSignOut={onSignOut}
      exits={gateSlots.exits.map((Exit, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
        <Exit key={place} />
      ))}
    >
      <View style={styles.roster}>
        <Text role="heading" style={styles.title}>
          {t(greetingKey(now))} {t('gate.who')}
        </Text>
        <Text style={[styles.lead, { color: theme.textMuted }]}>{nowLine(now, locale)}</Text>
        <ScrollView style={styles.list} contentContainerStyle={styles.people}>
          {roster.staff.map((staff) => (
            <View key={staff.id} style={layout.columns === 2 ? styles.half : styles.whole}>
              <StaffRow
                staff={staff}
                selected={staff.id === selectedId}
                disabled={entry.busy}
                onPress={() => {
                  setSelectedId(staff.id);
                  entry.reset();
                }}
              />
            </View>
          ))}
        </ScrollView>
      </View>
      <View
        style={[
          styles.code,
          { borderColor: theme.surfaceBorder },
          layout.stacked ? styles.below : styles.beside,
        ]}
      >
        <PinColumn
          metrics={pinColumnMetrics(layout.compact, layout.tight)}
          title={selected?.name ?? t('gate.chooseFirst')}
          label={selected ? t('gate.enterPin') : t('gate.chooseFirstHint')}
          disabled={!selected || entry.busy}
          hint={t('gate.fourthDigit')}
          pin={entry.pin}
          wrong={entry.refusal?.wrong}
          message={entry.refusal?.message}
          shakeStyle={entry.shakeStyle}
          onDigit={entry.onDigit}
          onBackspace={entry.onBackspace}
          onClear={entry.onClear}
        />
      </View>
    </GateFrame>
  );
}

const styles = StyleSheet.create({
  roster: { flex: 1, minWidth: 0, paddingTop: 28, paddingHorizontal: 20 },
  title: {
    paddingLeft: 16,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  lead: { paddingLeft: 16, marginTop: 4, fontSize: 15, lineHeight: 20 },
  list: { marginTop: 20 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 20 },
  half: { width: '49%', flexGrow: 1, maxWidth: '49.6%' },
  whole: { width: '100%' },
  code: { paddingHorizontal: 40 },
  beside: { width: PIN_COLUMN_WIDTH, borderLeftWidth: 1 },
  below: { borderTopWidth: 1 },
});

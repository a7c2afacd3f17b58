import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { markSeen, wasSeen } from '../../shell/seenMarks';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { countOf } from './SetupPanel';
import { useChecklist } from './useChecklist';

/** One quiet row with what is done of the setup, until all is done or the owner puts it away. */
export function SetupReminder() {
  const outlet = useTillOutlet();
  const isOwners = useCan('settings.outlet.vertical');
  return isOwners && outlet ? <Reminder outlet={outlet} /> : null;
}

function Reminder({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const key = `meradin.cashier.setupList.away.v1.${outlet.id}`;
  const [isAway, setIsAway] = useState(() => wasSeen(key));
  const count = countOf(useChecklist(outlet));
  if (isAway || count.done === count.total) return null;
  const label = t('setupList.countTpl', count);
  return (
    <View style={[styles.row, { backgroundColor: theme.surface }]}>
      <Press label={label} onPress={() => requestSettingsPanel('setup')} style={styles.open}>
        <I.Sparkles size={20} color={theme.textSub} />
        <View style={styles.texts}>
          <Text style={styles.title}>{t('setupList.title')}</Text>
          <SubText style={styles.count}>{label}</SubText>
        </View>
      </Press>
      <Press
        label={t('setupList.away')}
        onPress={() => {
          markSeen(key);
          setIsAway(true);
        }}
        style={styles.away}
      >
        <I.X size={18} color={theme.textMuted} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', width: '100%', maxWidth: 420, borderRadius: 16 },
  open: { flex: 1, minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 16 },
  texts: { flex: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 13, lineHeight: 18 },
  away: { width: 48, alignItems: 'center', justifyContent: 'center' },
});

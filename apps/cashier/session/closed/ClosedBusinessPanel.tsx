import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { ownNotableCount, ownQuarantineCount } from '../../api/outbox/queue/counts';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { getActiveTenant, subscribeActiveTenant } from '../../api/storage/activeTenant';
import { lastKnownTenantName } from '../../api/storage/tenantNames';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtCount } from '../../kit/format/count';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRootState } from '../../shell/boot/rootState';
import { leaveAccount } from '../gate/leaveAccount';
import { askIfOpen, followClosing, useClosedBusiness } from './closedBusiness';

/**
 * Starts the watch when mounted and ends it when unmounted, as the effect returns the function
 * that followClosing gives back. It draws nothing and is apart from the panel, which only reads
 * the stored result: refusals have to be noticed while no panel is on screen.
 */
export function ClosingWatch() {
  useEffect(followClosing, []);
  return null;
}

/** Nobody sells for a business that is closed: it covers the till until the server serves the business again. */
export function ClosedBusinessPanel() {
  // Three sources have to agree before the till is covered: somebody is in, a business is known as
  // closed, and it is the active one. A till that has moved on to another business is therefore
  // not covered by the closing of the former.
  const { phase } = useRootState();
  const tenantId = useSyncExternalStore(subscribeActiveTenant, getActiveTenant);
  const closed = useClosedBusiness();
  return phase === 'in' && closed !== null && closed === tenantId ? <Panel tenantId={closed} /> : null;
}

/**
 * Adds both counts, so with 2 notable writes and 1 in quarantine the panel tells of 3. It stands
 * outside the component so that each render passes the same function.
 */
const unsentWrites = async () => (await ownNotableCount()) + (await ownQuarantineCount());

function Panel({ tenantId }: { tenantId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const unsent = useOutboxValue(unsentWrites, 0);
  // One state for both buttons: either value disables signing out, but only 'asking' shows the
  // sheet as busy.
  const [busy, setBusy] = useState<'asking' | 'leaving' | null>(null);
  const [answer, setAnswer] = useState('');

  // The old answer is cleared first, so that it doesn't stand there as if it were the new one.
  // After 'open' nothing is written, because the store no longer names this business and the panel
  // goes away by itself. The other two answers are also the last part of a text key, so a new kind
  // of answer needs its own text.
  async function ask() {
    setBusy('asking');
    setAnswer('');
    const found = await askIfOpen();
    setBusy(null);
    if (found !== 'open') setAnswer(t(`closedBusiness.${found}`));
  }

  // The name may not be known on this device; then the title does without it.
  const name = lastKnownTenantName(tenantId);
  return (
    <ButtonSheet
      title={name ? t('closedBusiness.titleTpl', { name }) : t('closedBusiness.title')}
      titleLines={2}
      icon={I.Store}
      iconTone="rose"
      width={480}
      busy={busy === 'asking'}
      beside={
        <GhostButton
          disabled={busy !== null}
          onPress={() => {
            // Set before leaving starts, so that the button is disabled against a second tap.
            setBusy('leaving');
            void leaveAccount({ keepCarts: true });
          }}
          style={styles.fill}
        >
          {t('closedBusiness.signOut')}
        </GhostButton>
      }
      label={t('closedBusiness.again')}
      onPress={() => void ask()}
    >
      <View style={styles.rows}>
        <SubText style={styles.body}>{t('closedBusiness.body')}</SubText>
        {unsent > 0 && (
          <View style={[styles.unsent, { backgroundColor: theme.tonesGold.bg }]}>
            <I.Cloud size={22} color={theme.tonesGold.fg} />
            <View style={styles.fill}>
              <Text style={styles.count}>{t('closedBusiness.unsentTpl', { n: fmtCount(unsent) })}</Text>
              <SubText style={styles.hint}>{t('closedBusiness.unsentHint')}</SubText>
            </View>
          </View>
        )}
        {answer !== '' && (
          <SubText role="alert" style={styles.hint}>
            {answer}
          </SubText>
        )}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  rows: { gap: 14 },
  body: { fontSize: 15, lineHeight: 22 },
  unsent: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14, borderRadius: 14 },
  count: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  hint: { fontSize: 14, lineHeight: 20 },
});

/*
 * Shows what a member has paid ahead with the first few movements, and opens the top-up from
 * there. The balance and its entries come in through saldo; the card itself keeps only how many
 * rows are unfolded and whether the top-up is open. Beside that it listens to the store of open
 * top-ups: an amount found there for this member changes the words on the button and adds a note.
 * The top-up reports through onChanged, which is handed on untouched, so it is up to the parent to
 * bring a new saldo.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { openTopUpOf, subscribeOpenTopUps } from '../../api/customers/storedValue';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ShowMoreRow } from '../../kit/controls/ShowMoreRow';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { RecordRow } from '../book/RecordRow';
import { TopUp } from './TopUp';

const SHOWN = 3;

interface CardProps {
  member: ListedCustomer;
  saldo: StoredValue;
  outletId: string;
  when: (at: string) => string;
  onChanged: () => void;
}

/** What a member has paid ahead, how it came and went, and the way to add to it. */
export function SaldoCard({ member, saldo, outletId, when, onChanged }: CardProps) {
  const t = useT();
  const theme = useThemeOnly();
  // The right alone doesn't bring the button: balances must be switched on too, or a top-up must
  // still be open, so that one begun before the switch went off can still be made sure of.
  const mayTopUp = useCan('customer.stored_value.manage');
  const isOffline = useOnlineStatus() === 'offline';
  // The snapshot is the bare amount and not the top-up it belongs to: React compares snapshots
  // with Object.is, so an equal number causes no new render. No open top-up counts as 0.
  const open = useSyncExternalStore(
    subscribeOpenTopUps,
    () => openTopUpOf(member.id)?.payment.amount ?? 0,
    () => 0,
  );
  // With 8 entries three rows show and the row below them counts 5; pressing it sets this to 8,
  // and the count falls to 0.
  const [shown, setShown] = useState(SHOWN);
  const [isAdding, setAdding] = useState(false);
  // The difference between the two is bonus: a balance of 110.000 with 100.000 paid shows 10.000
  // of it, and equal figures leave that line out.
  const { entries, balance_minor: balance, paid_balance: paid } = saldo;
  return (
    <View>
      <View style={styles.head}>
        <View style={styles.sum}>
          <Text style={[styles.label, { color: theme.textSub }]}>{t('saldo.title')}</Text>
          <Rupiah amount={balance} style={styles.balance} />
          {balance > paid && (
            <Text style={[styles.bonus, { color: theme.textMuted }]}>
              {t('saldo.bonusInTpl', { amount: fmtIDR(balance - paid) })}
            </Text>
          )}
        </View>
        {mayTopUp && (saldo.settings.enabled || open > 0) && (
          <GhostButton icon={I.Plus} disabled={isOffline} onPress={() => setAdding(true)}>
            {t(open > 0 ? 'saldo.makeSure' : 'saldo.topUp')}
          </GhostButton>
        )}
      </View>
      {open > 0 && <Note>{t('saldo.uncertainTpl', { amount: fmtIDR(open) })}</Note>}
      {entries.slice(0, shown).map((entry) => (
        <RecordRow
          key={entry.id}
          title={t(`saldo.kind.${entry.kind}`)}
          sub={[
            entry.order_number,
            when(entry.created_at),
            entry.kind === 'topup' && entry.bonus_minor > 0
              ? t('saldo.bonusTpl', { amount: fmtIDR(entry.bonus_minor) })
              : entry.actor_name,
          ]}
          amount={entry.amount_minor}
        />
      ))}
      <ShowMoreRow count={entries.length - shown} onPress={() => setShown(entries.length)} />
      {isAdding && (
        <TopUp
          member={member}
          saldo={saldo}
          outletId={outletId}
          onChanged={onChanged}
          onClose={() => setAdding(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 8 },
  sum: { flex: 1, minWidth: 0 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  balance: { fontSize: 30, lineHeight: 38, fontWeight: '800', fontVariant: ['tabular-nums'] },
  bonus: { fontSize: 13, lineHeight: 18 },
});

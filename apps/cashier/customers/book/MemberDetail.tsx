import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { debtOutstanding } from '../../api/customers/debts';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { outletDayTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { orderTenderLabel } from '../../payment/methodFamily';
import { SaldoCard } from '../saldo/SaldoCard';
import { useSaldo } from '../saldo/useSaldo';
import { TierText } from '../tier/TierText';
import { DebtRow } from './DebtRow';
import { EditMember } from './EditMember';
import { useMemberCards } from './memberCards';
import { PayDebts } from './PayDebts';
import { RecordRow } from './RecordRow';
import { useMemberRecord } from './useMemberRecord';

/** One member: what they owe, ready to be paid, and below it what they bought. */
export function MemberDetail({ member, onChanged }: { member: ListedCustomer; onChanged: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const outletId = useTillPairing()?.outletId;
  const offsetMin = outletUtcOffsetMin(outletId ?? '');
  const when = (at: string) => outletDayTime(at, offsetMin, locale);
  const { debts, bought, isOld, read } = useMemberRecord(member.id, outletId);
  const { saldo, read: readSaldo } = useSaldo(member.id);
  const cards = useMemberCards();
  const [left, setLeft] = useState<readonly string[]>([]);
  const [isPaying, setPaying] = useState(false);
  const [isEditing, setEditing] = useState(false);
  const open = debts?.debts ?? [];
  const chosen = open.filter(({ id }) => !left.includes(id));
  const due = addAmounts(chosen.map(debtOutstanding));
  const owed = new Set(open.map(({ source_order_id }) => source_order_id));
  const paid = bought.filter(
    ({ id, status, kind }) => status === 'closed' && kind !== 'saldo_topup' && !owed.has(id),
  );
  const toggle = (id: string) =>
    setLeft((ids) => (ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]));
  const refresh = () => {
    void read();
    void readSaldo();
    onChanged();
  };

  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.body}>
        <View style={styles.head}>
          <View style={styles.who}>
            <Text role="heading" numberOfLines={2} style={styles.name}>
              {member.name || t('customerSearch.unnamed')}
            </Text>
            <Text style={[styles.sub, { color: theme.textSub }]}>
              {member.phone ? formatMemberPhone(member.phone) : t('members.noPhone')}
              <TierText tier={member.tier} />
            </Text>
          </View>
          <GhostButton icon={I.Pencil} onPress={() => setEditing(true)}>
            {t('members.edit')}
          </GhostButton>
        </View>
        {isOld && <Note>{t('members.debtsOld')}</Note>}
        {open.length > 0 && (
          <View style={styles.section}>
            <Text style={[styles.label, { color: theme.textSub }]}>{t('members.owes')}</Text>
            <Rupiah amount={debts?.open_total_amount_minor ?? 0} style={styles.total} />
            {open.map((debt) => (
              <DebtRow
                key={debt.id}
                debt={debt}
                when={when(debt.created_at)}
                isChosen={!left.includes(debt.id)}
                onToggle={() => toggle(debt.id)}
              />
            ))}
          </View>
        )}
        {saldo && outletId && (saldo.settings.enabled || saldo.entries.length > 0) && (
          <SaldoCard member={member} saldo={saldo} outletId={outletId} when={when} onChanged={refresh} />
        )}
        {outletId &&
          cards.map((Card) => (
            <Card key={Card.name} member={member} outletId={outletId} onChanged={refresh} />
          ))}
        {paid.length > 0 && (
          <View style={styles.section}>
            <Text style={[styles.label, { color: theme.textSub }]}>{t('members.bought')}</Text>
            {paid.map((order) => (
              <RecordRow
                key={order.id}
                title={
                  order.kind === 'debt_settlement'
                    ? t('members.settled')
                    : order.lines
                        .filter(({ cancelled }) => !cancelled)
                        .map(({ name }) => name)
                        .join(', ')
                }
                sub={[
                  order.order_number,
                  when(order.closed_at ?? order.opened_at),
                  orderTenderLabel(order, t),
                ]}
                amount={order.grand_total}
              />
            ))}
          </View>
        )}
        {debts && open.length === 0 && paid.length === 0 && (
          <Text style={[styles.sub, { color: theme.textMuted }]}>{t('members.nothingYet')}</Text>
        )}
      </ScrollView>
      {open.length > 0 && (
        <View style={[styles.foot, { borderColor: theme.rowRule }]}>
          <PrimaryCta
            label={t('members.payDebt')}
            amount={due}
            disabled={due === 0 || isOld}
            onPress={() => setPaying(true)}
          />
        </View>
      )}
      {isPaying && outletId && (
        <PayDebts
          member={member}
          debts={chosen}
          outletId={outletId}
          onChanged={refresh}
          onClose={() => setPaying(false)}
        />
      )}
      {isEditing && <EditMember member={member} onSaved={onChanged} onClose={() => setEditing(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0 },
  body: { padding: 24, gap: 20 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  who: { flex: 1, gap: 4 },
  name: { fontSize: 26, lineHeight: 32, fontWeight: '800' },
  sub: { fontSize: 15, lineHeight: 21 },
  section: { gap: 2 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  total: { paddingBottom: 8, fontSize: 38, lineHeight: 46, fontWeight: '800', fontVariant: ['tabular-nums'] },
  foot: { padding: 12, paddingHorizontal: 24, borderTopWidth: 1 },
});

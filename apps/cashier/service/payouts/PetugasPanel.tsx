/*
 * Puts the staff list, the chosen person's account and the commission deal together on one screen.
 * The staff are joined with their balances on each render, and the list, the totals and the open
 * account are derived from that. On a wide screen the account stands beside the list; on a phone
 * or in a narrow window it opens as a page over it. The panel holds who is chosen, where money
 * comes from and which sheet is open, and passes these down.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Tray } from '../../kit/Tray';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useCurrentView } from '../../shell/currentView';
import { SettingsOfflineStrip } from '../../shell/SettingsOfflineStrip';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { DealPage } from '../deal/DealPage';
import { dealInShort } from '../deal/dealRules';
import { useDeal } from '../deal/useDeal';
import { setKeepsPerson, useKeepsPerson } from '../people/keepPerson';
import { StaffSheet } from '../people/StaffSheet';
import { useLostStaffChanges } from '../people/useLostStaffChanges';
import { type ServicePerson, useServiceStaff } from '../people/useServiceStaff';
import { BalanceRow, columns, sumText } from './BalanceRow';
import { LeftPeople } from './LeftPeople';
import { type PaidFrom, PersonAccount } from './PersonAccount';
import { UnassignedWork } from './UnassignedWork';
import { usePayouts } from './usePayouts';

/** With the rail, the list and the paper: room for the sums of today. */
const WIDE_FROM = 1180;
/**
 * The account is 400 wide from here on and 360 below, which leaves the list more room.
 */
const PAPER_WIDE_FROM = 1100;
/** Below it one of them has all of it. */
const BESIDE_FROM = 760;

/** Who serves, what each of them gets, and the deal behind it. */
export function PetugasPanel() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  // A phone is paged at any width, also when held sideways.
  const isPaged = isPhone || width < BESIDE_FROM;
  const isSettings = useCurrentView() === 'pengaturan';
  const outletId = useTillPairing()?.outletId ?? '';
  const { staff, working, today, isTeam } = useServiceStaff();
  const keeps = useKeepsPerson();
  useLostStaffChanges();
  const payouts = usePayouts();
  const seesDeal = useCan('service.commission.view');
  // Where no commission comes of this, neither the button to the deal nor its page is drawn.
  const deal = useDeal(outletId, seesDeal);
  const mayManage = useCan('service.staff.manage');
  // The id is kept rather than the person, so that the account gets the new balance after each
  // payment.
  const [chosenId, choose] = useState<string | null>(null);
  // Whoever pays one after the other takes it from the same place.
  const [source, setSource] = useState<PaidFrom | null>(null);
  // On a phone the deal opens as a page of its own; elsewhere it takes the place of the list and
  // hides the account beside it.
  const [showsDeal, setShowsDeal] = useState(false);
  // 'new' opens the staff sheet with no person in it, null closes it.
  const [edited, edit] = useState<ServicePerson | 'new' | null>(null);

  // Everybody is kept, archived or not. A missing balance counts as not owed, as does one that is
  // negative.
  const team = staff.map((person) => {
    const balance = payouts.balances.find(({ service_staff_id }) => service_staff_id === person.id);
    return { person, balance, isOwed: (balance?.owed_minor ?? 0) > 0 };
  });
  // Somebody archived stays in the main list while money is still owed to them. The others go to
  // LeftPeople, which finds them by identity, so both lists must come from the same team array.
  const people = team.filter(({ person, isOwed }) => !person.archived_at || isOwed);
  // Searched in the whole team, since somebody who has left can be opened from LeftPeople without
  // being among people.
  const open = team.find(({ person }) => person.id === chosenId);
  // Nobody may stand under a finger that has just paid somebody else: whoever is shown stays, also once they have it all.
  const first = people.find(({ isOwed }) => isOwed) ?? people[0];
  // Sets state during rendering, which makes React render again at once. It can't loop: people is
  // part of team, so the next pass finds the chosen person as open. A paged layout is left out,
  // because choosing there would cover the list with an account nobody asked for.
  if (payouts.status === 'ok' && first && !isPaged && !open) choose(first.person.id);
  const { commission } = deal;
  const isWide = !isPhone && width >= WIDE_FROM;
  // One step at a time: from the deal to the list, and from the list to the settings.
  const back = () => (showsDeal ? setShowsDeal(false) : chooseSettingsPanel(''));
  // Sums the people in the main list, with 0 for a missing balance. Money paid ahead lowers the
  // owed total: 50.000 and -20.000 make 30.000.
  const total = (of: 'today_minor' | 'paid_today_minor' | 'owed_minor') =>
    people.reduce((sum, { balance }) => sum + (balance?.[of] ?? 0), 0);

  // Built once and placed either in the tray or in the phone page, depending on the screen.
  const dealPage = commission && (
    <>
      <SettingsOfflineStrip gutter={16} />
      <DealPage outletId={outletId} commission={commission} deal={deal} />
    </>
  );

  // The rows also appear while the payouts are locked or have failed to load, so people can still
  // be edited then; just while loading are they held back. A tap opens the account of somebody
  // with a balance, and the staff sheet for anybody else. The total needs more than one person, as
  // it would otherwise repeat the single row.
  const list = (
    <Tray>
      <View style={styles.head}>
        {!isPhone && (showsDeal || isSettings) && (
          <Press label={t('common.back')} onPress={back} style={styles.back}>
            <I.ArrowL />
          </Press>
        )}
        {!isPhone && (
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {t(showsDeal ? 'deal.title' : 'payouts.title')}
          </Text>
        )}
        {!showsDeal && commission && (
          <GhostButton icon={I.Percent} onPress={() => setShowsDeal(true)}>
            {dealInShort(commission.current.settings, t)}
          </GhostButton>
        )}
      </View>
      {showsDeal && !isPhone ? (
        dealPage
      ) : (
        <ScrollView contentContainerStyle={styles.rows}>
          {payouts.status === 'locked' && (
            <GhostButton icon={I.Lock} onPress={() => void payouts.unlock()}>
              {t('payouts.show')}
            </GhostButton>
          )}
          {payouts.status === 'failed' && (
            <LoadError message={t('payouts.loadFailed')} onRetry={() => void payouts.reload()} />
          )}
          {payouts.status === 'loading' && <SkeletonRows />}
          {payouts.status === 'ok' && (
            <View style={styles.titles}>
              <SubText style={styles.day}>{dayLabel(today, locale)}</SubText>
              {isWide && (
                <Text style={[columns.cell, styles.column, { color: theme.textSub }]}>
                  {t('payouts.today')}
                </Text>
              )}
              {isWide && (
                <Text style={[columns.cell, styles.column, { color: theme.textSub }]}>
                  {t('payouts.paid')}
                </Text>
              )}
              <Text style={[columns.cell, styles.column, { color: theme.textSub }]}>{t('payouts.owed')}</Text>
            </View>
          )}
          {payouts.status !== 'loading' &&
            people.map(({ person, balance }) => (
              <BalanceRow
                key={person.id}
                person={person}
                balance={balance}
                isOff={!working.some(({ id }) => id === person.id)}
                isWide={isWide}
                selected={!isPaged && person.id === chosenId && balance !== undefined}
                onPress={() => (balance ? choose(person.id) : edit(person))}
              />
            ))}
          {payouts.status === 'ok' && people.length > 1 && (
            <View style={[styles.titles, styles.total]}>
              <Text style={[styles.day, styles.sum]}>{t('payouts.total')}</Text>
              {isWide && <Text style={columns.cell}>{sumText(total('today_minor'))}</Text>}
              {isWide && <Text style={columns.cell}>{sumText(total('paid_today_minor'))}</Text>}
              <Text style={[columns.cell, columns.owed]}>{sumText(total('owed_minor'))}</Text>
            </View>
          )}
          <UnassignedWork outletId={outletId} today={today} />
          {mayManage && (
            <GhostButton icon={I.Plus} onPress={() => edit('new')} style={styles.add}>
              {t('staff.add')}
            </GhostButton>
          )}
          {mayManage && (
            <LeftPeople
              people={team.filter((each) => !people.includes(each))}
              onEdit={edit}
              onOpen={({ id }) => choose(id)}
            />
          )}
          {mayManage && isTeam && (
            <View style={[styles.card, { backgroundColor: theme.surface }]}>
              <ToggleRow
                label={t('staff.keep')}
                desc={t('staff.keepHint')}
                value={keeps}
                onChange={setKeepsPerson}
                last
              />
            </View>
          )}
        </ScrollView>
      )}
    </Tray>
  );
  // The key gives each person a fresh account, so a half-typed amount or the lines of one person
  // can't show up under the next. The source is held by the panel and outlives that change.
  // Without a chosen person or a balance this is undefined, which is what closes the page below.
  const account = open?.balance && (
    <PersonAccount
      key={open.person.id}
      person={open.person}
      balance={open.balance}
      payouts={payouts}
      source={source}
      onSource={setSource}
      isBare={isPaged}
      onEdit={() => edit(open.person)}
    />
  );
  // Closing the paged account clears the choice, while in the wide layout the account gives way to
  // the deal and returns with the same person afterwards. The staff sheet is mounted only while
  // somebody is being edited, so it starts anew each time.
  return (
    <View style={styles.work}>
      {list}
      {isPaged ? (
        <PhonePage open={account !== undefined} title={open?.person.name ?? ''} onClose={() => choose(null)}>
          {account}
        </PhonePage>
      ) : (
        !showsDeal &&
        account && (
          <View
            style={[
              styles.paper,
              { width: width >= PAPER_WIDE_FROM ? 400 : 360, backgroundColor: theme.surface },
            ]}
          >
            {account}
          </View>
        )
      )}
      {isPhone && (
        <PhonePage open={showsDeal} title={t('deal.title')} onClose={() => setShowsDeal(false)}>
          <View style={[styles.dealPage, { backgroundColor: theme.frameBg }]}>{dealPage}</View>
        </PhonePage>
      )}
      {edited && (
        <StaffSheet
          person={edited === 'new' ? null : edited}
          outletId={outletId}
          onClose={() => edit(null)}
        />
      )}
    </View>
  );
}

/**
 * The padding of 16 and the gap of 12 in titles match the inset and gap of a BalanceRow, so
 * headings and totals stand exactly over and under the sums. Changing one of them means changing
 * the other.
 */
const styles = StyleSheet.create({
  dealPage: { flex: 1 },
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 12,
  },
  back: { width: 44, height: 44, marginLeft: -10, alignItems: 'center', justifyContent: 'center' },
  title: { flexShrink: 1, fontSize: 18, lineHeight: 22, fontWeight: '700', marginRight: 8 },
  rows: { padding: 16, gap: 8, paddingBottom: 32 },
  titles: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  day: { flex: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  column: { fontSize: 13, lineHeight: 18 },
  total: { minHeight: 40 },
  sum: { fontSize: 15, fontWeight: '700' },
  paper: { minHeight: 0 },
  card: { paddingHorizontal: 16, borderRadius: 18 },
  add: { alignSelf: 'flex-start', marginTop: 4 },
});

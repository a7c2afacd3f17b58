/*
 * Edits the rules for prepaid balances, points and member debt, which are held together in limits.
 * Amounts are typed on one shared pad, described by typing, whose save carries the result back to
 * the right setting. Balance settings go through change, which sorts and checks them, shows them
 * at once and then writes the whole set; points and the debt ceiling show only when their write
 * has answered. These writes all go through keep, which puts them in one line of turns and deals
 * with failures.
 */
import { type SaldoTierFault, validateSaldoTiers } from '@meradin/domain/saldo/saldoTiers';
import type { StoredValueSettings } from '@meradin/wire/customers/storedValue';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { saveLoyaltyRates, setLoyaltyProgramActive } from '../../api/customers/loyalty';
import { fetchMemberLimits, type MemberLimits, saveDebtCeiling } from '../../api/customers/memberLimits';
import { putSaldoSettings } from '../../api/customers/storedValue';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useMethodsOf } from '../../api/payment/useMethodsOf';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { LoadError } from '../../kit/settings/LoadError';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useToast } from '../../kit/toast/useToast';
import { createTurns } from '../../platform/createTurns';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { useEverywhere } from '../../shell/useEverywhere';
import { useTakeAway } from '../../shell/useTakeAway';
import { PointLevels } from './PointLevels';
import { PointRates } from './PointRates';

const MOST = 100_000_000;
const FIRST_TIER = { from_minor: 100_000, percent: 5 };

const percentOf = ({ percent }: typeof FIRST_TIER) => `${percent}%`;

/** What is typed on the pad now. */
interface Typing {
  title: string;
  value: number;
  max: number;
  /** Of what is no money. */
  unit?: string;
  /**
   * Whether 0 may be saved. The live line then reads it as no limit.
   */
  zeroOk?: boolean;
  /** What it comes to, so that a slip shows before it is saved. */
  about?: (value: number) => string;
  save: (value: number) => void;
}

/** What members may pay ahead, what they get for it, and how much they may owe. */
export function MemberMoneyPanel() {
  const t = useT();
  const everywhere = useEverywhere()();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const methods = useMethodsOf(outletId);
  // While the methods aren't known, the call gives undefined and not false, so the hint that debt
  // is switched off doesn't show too early.
  const isDebtOff = methods?.some(({ method, enabled }) => method === 'tab' && enabled) === false;
  const [limits, setLimits] = useState<MemberLimits | 'failed' | null>(null);
  const [typing, setTyping] = useState<Typing | null>(null);
  const { takeAway, sheet } = useTakeAway();
  const load = () => {
    // Clearing it first brings the skeleton back on a retry, in place of the error.
    setLimits(null);
    fetchMemberLimits().then(setLimits, () => setLimits('failed'));
  };
  useEffect(load, []);

  // Merges a part into what is shown. Before the first load and after a failed one there is
  // nothing to merge into, and the state stays as it is.
  const show = (part: Partial<MemberLimits>) =>
    setLimits((now) => (now && now !== 'failed' ? { ...now, ...part } : now));
  // Made once by the lazy initial state, so that every render shares the same turns. With new ones
  // for each render, writes could overtake each other.
  const [inTurn] = useState(createTurns);
  const newest = useRef<StoredValueSettings>(undefined);
  const keep = (write: () => Promise<Partial<MemberLimits>>) =>
    inTurn(async () => {
      try {
        // Only the fields that the write returns are replaced, so an empty object leaves the
        // screen as it is.
        show(await trackSave(write()));
      } catch (error) {
        toast.show(translateApiError(error, t, 'memberMoney.failed'), { tone: 'danger' });
        // A refused change may already stand on the screen, so the limits are read back from the
        // server. If that fails as well, what is shown stays.
        await fetchMemberLimits().then(show, () => undefined);
      }
    });
  if (limits === 'failed') return <LoadError message={t('memberMoney.loadFailed')} onRetry={load} />;
  if (!limits) return <SkeletonRows />;

  const { saldo, debtCeiling, program } = limits;
  // Takes a part of the balance settings and writes the whole set. A fault in the tiers ends it
  // with a toast, before anything is shown or sent.
  const change = (part: Partial<StoredValueSettings>) => {
    const next = { ...saldo, ...part };
    // A tier whose amount was changed may have moved past another: 100.000 raised to 300.000
    // belongs behind 200.000. toSorted makes a new array, so the one held in state isn't touched.
    next.tiers = next.tiers.toSorted((a, b) => a.from_minor - b.from_minor);
    const tiers = next.tiers.map(({ from_minor, percent }) => ({ fromMinor: from_minor, percent }));
    const fault: SaldoTierFault | '' = validateSaldoTiers(tiers, next.min_topup_minor);
    if (fault) return toast.show(t(`memberMoney.fault.${fault}`), { tone: 'warn', wrap: true });
    // All of it is saved at once: the next change stands on this one, also before the server has answered.
    newest.current = next;
    show({ saldo: next });
    void keep(async () => {
      const saved = await putSaldoSettings(next);
      // An answer counts only if no later change was made meanwhile. When the minimum is set and
      // then the maximum, the first answer still has the old maximum, and would put it back on the
      // screen.
      return newest.current === next ? { saldo: saved } : {};
    });
  };
  // With a program only its active flag is set. Without one, rates are saved with nothing filled
  // in, and what comes back is shown as the program.
  const switchPoints = (isOn: boolean) =>
    void keep(async () => ({
      program: program ? await setLoyaltyProgramActive(program.id, isOn) : await saveLoyaltyRates({}),
    }));
  // Switching off is asked about first: the write is handed over as go and not run here. Switching
  // on goes straight to switchPoints.
  const askPoints = () =>
    takeAway({
      needed: 'points',
      key: program?.id ?? '',
      outletId,
      words: {
        title: t('takeAway.points.title'),
        counted: t('takeAway.points.counted'),
        held: t('takeAway.points.held'),
        body: t('takeAway.points.body'),
        yes: t('fitur.off.confirm'),
        no: t('fitur.off.keep'),
      },
      go: () => switchPoints(false),
    });
  // A button that shows an amount and opens the pad with it. 0 reads as no limit, in the
  // accessibility label too. Through more a setting adds what it needs beyond that, such as zeroOk
  // for the debt ceiling.
  const amount = (title: string, value: number, save: Typing['save'], more: Partial<Typing> = {}) => (
    <GhostButton
      accessibilityLabel={`${title} ${value === 0 ? t('memberMoney.noLimit') : fmtIDR(value)}`}
      onPress={() => setTyping({ title, value, max: MOST, save, ...more })}
    >
      {value === 0 ? t('memberMoney.noLimit') : fmtIDR(value)}
    </GhostButton>
  );
  const changeTier = (at: number, part: Partial<typeof FIRST_TIER>) =>
    change({ tiers: saldo.tiers.map((tier, each) => (each === at ? { ...tier, ...part } : tier)) });
  const addTier = () => {
    // The last tier is the highest, as change keeps them sorted. Without one, the first begins at
    // 100.000, or at the minimum top-up if that is higher: a minimum of 250.000 gives 250.000.
    const last = saldo.tiers.at(-1);
    // Doubles the amount and adds 5 to the percentage: 100.000 at 5% is followed by 200.000 at
    // 10%. After 98% it stops at 100.
    const tier = last
      ? { from_minor: last.from_minor * 2, percent: Math.min(100, last.percent + 5) }
      : { ...FIRST_TIER, from_minor: Math.max(FIRST_TIER.from_minor, saldo.min_topup_minor) };
    // Adding a tier switches the bonus on as well, because its toggle is hidden as long as there
    // are no tiers.
    change({ bonus_enabled: true, tiers: [...saldo.tiers, tier] });
  };

  return (
    <View style={styles.cards}>
      {everywhere && <Note>{everywhere}</Note>}
      <SettingsCard icon={I.Wallet} title={t('saldo.title')} desc={t('memberMoney.saldoDesc')}>
        <ToggleRow
          label={t('memberMoney.enabled')}
          desc={t('memberMoney.enabledDesc')}
          value={saldo.enabled}
          last={!saldo.enabled}
          onChange={(enabled) => change({ enabled })}
        />
        {saldo.enabled && (
          <>
            <SettingsRow label={t('memberMoney.minimum')} controlEnd>
              {amount(t('memberMoney.minimum'), saldo.min_topup_minor, (min_topup_minor) =>
                change({ min_topup_minor }),
              )}
            </SettingsRow>
            <SettingsRow label={t('memberMoney.maximum')} last controlEnd>
              {amount(t('memberMoney.maximum'), saldo.max_balance_minor, (max_balance_minor) =>
                change({ max_balance_minor }),
              )}
            </SettingsRow>
          </>
        )}
      </SettingsCard>
      {saldo.enabled && (
        <SettingsCard icon={I.Tag} title={t('memberMoney.bonus')} desc={t('memberMoney.bonusDesc')}>
          {saldo.tiers.length > 0 && (
            <ToggleRow
              label={t('memberMoney.bonusOn')}
              value={saldo.bonus_enabled}
              onChange={(bonus_enabled) => change({ bonus_enabled })}
            />
          )}
          {saldo.tiers.map((tier, at) => (
            <SettingsRow key={tier.from_minor} label={t('memberMoney.from')} controlEnd>
              <View style={styles.tier}>
                {amount(t('memberMoney.from'), tier.from_minor, (from_minor) =>
                  changeTier(at, { from_minor }),
                )}
                <GhostButton
                  accessibilityLabel={`${t('memberMoney.percent')} ${tier.percent}%`}
                  onPress={() =>
                    setTyping({
                      title: t('memberMoney.percent'),
                      value: tier.percent,
                      max: 100,
                      unit: '%',
                      // The unit given above puts the pad in count mode, so this is typed as a
                      // plain number up to 100 and not as money.
                      save: (percent) => changeTier(at, { percent }),
                    })
                  }
                >
                  {percentOf(tier)}
                </GhostButton>
                <GhostButton
                  accessibilityLabel={`${t('memberMoney.remove')} ${fmtIDR(tier.from_minor)}`}
                  onPress={() => change({ tiers: saldo.tiers.filter((each) => each !== tier) })}
                >
                  {t('memberMoney.remove')}
                </GhostButton>
              </View>
            </SettingsRow>
          ))}
          <SettingsRow label={t('memberMoney.more')} last controlEnd>
            <GhostButton icon={I.Plus} onPress={addTier}>
              {t('memberMoney.add')}
            </GhostButton>
          </SettingsRow>
        </SettingsCard>
      )}
      <SettingsCard icon={I.Gift} title={t('points.title')} desc={t('memberMoney.pointsDesc')}>
        <ToggleRow
          label={t('memberMoney.pointsOn')}
          value={program?.is_active === true}
          last={!program?.is_active}
          onChange={(isOn) => (isOn ? switchPoints(true) : askPoints())}
        />
        {program?.is_active && (
          <PointRates
            program={program}
            amount={amount}
            onMinimum={(title, value, save) =>
              setTyping({ title, value, max: 1_000_000, unit: t('points.title'), zeroOk: true, save })
            }
            onSave={(rates) => void keep(async () => ({ program: await saveLoyaltyRates(rates) }))}
          />
        )}
      </SettingsCard>
      {program?.is_active && <PointLevels programId={program.id} />}
      <SettingsCard icon={I.Receipt} title={t('memberMoney.debt')} desc={t('memberMoney.debtDesc')}>
        {isDebtOff && (
          <SettingsRow label={t('memberMoney.debtOff')} controlEnd>
            <GhostButton onPress={() => requestSettingsPanel('payments')}>
              {t('memberMoney.debtOn')}
            </GhostButton>
          </SettingsRow>
        )}
        <SettingsRow label={t('memberMoney.ceiling')} last controlEnd>
          {amount(
            t('memberMoney.ceiling'),
            debtCeiling,
            (ceiling) => void keep(async () => ({ debtCeiling: await saveDebtCeiling(ceiling) })),
            { zeroOk: true },
          )}
        </SettingsRow>
      </SettingsCard>
      {sheet}
      {typing && (
        <PadEntrySheet
          open
          title={typing.title}
          mode={typing.unit ? 'count' : 'money'}
          unit={typing.unit}
          max={typing.max}
          zeroOk={typing.zeroOk}
          keepsZero={typing.zeroOk}
          initial={String(typing.value)}
          replaceOnType
          liveLine={(text) => {
            const value = padMoney(text);
            if (value > 0) return typing.about?.(value);
            return typing.zeroOk ? t('memberMoney.noLimit') : null;
          }}
          primaryLabel={t('common.save')}
          onClose={() => setTyping(null)}
          onSubmit={(text) => {
            // The pad closes before the value is saved, so it is gone also when change refuses it.
            // The reason then comes as a toast.
            setTyping(null);
            typing.save(padMoney(text));
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  tier: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});

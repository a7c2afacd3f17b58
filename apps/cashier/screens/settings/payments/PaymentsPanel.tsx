/*
 * Lets an outlet's payment methods be switched, moved, relabelled and restored, and lets the
 * outlet go cashless. Catalog and configs are merged into rows, split into those that are on and
 * those folded away. An edit of these builds a whole new list and hands it to save, which shows it
 * at once and queues the write. The outlet's own methods have a hook and a card of their own and
 * matter here only for telling whether the last way to pay is going. Going cashless patches the
 * outlet and may save the cash method too.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Note } from '../../../kit/settings/Note';
import { SectionLabel } from '../../../kit/settings/SectionLabel';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { SubText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { listedMethodLabel, pickMethodLabel } from '../../../payment/methodLabel';
import { RightNote } from '../../../session/permissions/ServerSettings';
import { useCan } from '../../../session/permissions/useCan';
import { AskSheet } from '../../../shell/AskSheet';
import { MerchantMethodsCard, useOwnMethods } from './MerchantMethodsCard';
import { MethodEditor } from './MethodEditor';
import { MethodRow } from './MethodRow';
import { methodRows, withDefaults, withRow, withRowMoved } from './methodRows';
import { useMethodConfigs } from './useMethodConfigs';

/**
 * Holds back the panel until there is an outlet, so that the hooks below can take its id for
 * granted.
 */
export function PaymentsPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <OutletPayments outlet={outlet} /> : null;
}

/** How guests can pay here. Every change saves itself. */
function OutletPayments({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = useLocale();
  const isOnline = useOnlineStatus() === 'online';
  // Takes both the right and a connection: offline, the rows can be read but not changed.
  const canEdit = useCan('settings.payment_methods.edit') && isOnline;
  // Cash is the outlet's own affair, and that of its drawer.
  const canSwitchCash = useCan('settings.outlet.manage') && canEdit;
  const theme = useThemeOnly();
  const { catalog, configs, error, save } = useMethodConfigs(outlet.id);
  const own = useOwnMethods(outlet.id);
  // Kept by method and not by place, so the same editor stays open when a move reorders the rows.
  // Opening one closes the one before.
  const [openMethod, setOpenMethod] = useState<string | null>(null);
  const [showsOthers, setShowsOthers] = useState(false);
  // Whether to show the note that one way to pay must stay on. toggle and switchCashless set it
  // anew each time, so it goes with the next change that they let through.
  const [isLast, setIsLast] = useState(false);
  // Grows while the panel is mounted and is never pruned. A method switched off twice is in it
  // twice, which does no harm, as it is only searched.
  const [switchedOff, setSwitchedOff] = useState<readonly string[]>([]);
  const [isRestoring, setIsRestoring] = useState(false);
  const known = methodRows(catalog, configs);
  // What was just switched off stays where it was, so that it can be switched on again.
  const on = known.filter(({ method, enabled }) => enabled || switchedOff.includes(method));
  // Compares the objects themselves, which works because on was filtered from this same array.
  const others = known.filter((row) => !on.includes(row));
  // The order on screen, and the list that changes and moves are built on. The place given to
  // rowOf counts in it: with three on, the first of the others is at 3.
  const rows = [...on, ...others];
  // Only an explicit false counts as unavailable, so no note flashes up while the catalog is still
  // empty.
  const hasCodes = catalog.find(({ method }) => method === 'qris_dynamic')?.is_provider_available !== false;
  // Whoever had switched them on looks for them.
  const missesCodes = configs.some(({ method, enabled }) => method === 'qris_dynamic' && enabled);
  const Chevron = showsOthers ? I.ChevronU : I.ChevronD;
  // Counts what is really on, without the rows that merely kept their place after being switched
  // off. Cash alone gives true; cash beside an own method that is on gives false.
  const isOnlyOne = on.filter(({ enabled }) => enabled).length === 1 && !own.some(({ enabled }) => enabled);

  /** Whoever takes no cash isn't offered it first when a guest pays. */
  function switchCashless(cashless: boolean) {
    const cash = known.find(({ method }) => method === 'cash');
    // Going cashless is stopped only where it would take the last way to pay. With cash already
    // off it takes nothing away and goes ahead.
    const isLastOne = cashless && cash?.enabled === true && isOnlyOne;
    setIsLast(isLastOne);
    if (isLastOne) return;
    // The save status tells whether it worked; the switch shows the outlet as it is.
    const change = patchOutlet(outlet.id, { cash_drawer_mode: cashless ? 'none' : 'counted' });
    trackSave(change).catch(() => undefined);
    // Writes the list only if the two disagree: going cashless with cash on switches it off, and
    // coming back with cash off switches it on. This doesn't wait for the outlet's own save.
    if (cash && cash.enabled === cashless) save(withRow(configs, rows, 'cash', { enabled: !cashless }));
  }

  // Switching on goes straight to save. Switching off the last way to pay ends before it, so the
  // switch keeps its state and the note says why.
  function toggle(method: string, enabled: boolean) {
    setIsLast(!enabled && isOnlyOne);
    if (!enabled && isOnlyOne) return;
    // Set along with the save, so that the row doesn't jump to the folded others when the unsaved
    // list is drawn.
    if (!enabled) setSwitchedOff((before) => [...before, method]);
    save(withRow(configs, rows, method, { enabled }));
  }

  // Here at is the place in rows, which withRowMoved expects, and not the place within on or
  // others.
  const rowOf = (row: PaymentMethodConfig, at: number, last: boolean) => {
    const { method } = row;
    const open = openMethod === method;
    // Moves are meant for the rows in on. With three of them, the one at 0 is marked first and the
    // one at 2 last; from 3 onwards a row is marked both, which leaves it no way to go. The usual
    // name is looked up with empty configs, so that the outlet's own labels play no part in it.
    return (
      <View key={method}>
        <MethodRow
          row={row}
          name={listedMethodLabel(method, { configs, catalog }, locale, t)}
          open={open}
          canEdit={canEdit}
          last={last}
          onToggle={(enabled) => toggle(method, enabled)}
          onOpen={() => setOpenMethod(open ? null : method)}
        />
        {open && (
          <MethodEditor
            row={row}
            usualName={pickMethodLabel(method, { configs: [], catalog }, locale, t)}
            first={at === 0 || at >= on.length}
            last={at >= on.length - 1}
            onMove={(by) => save(withRowMoved(configs, rows, at, by))}
            onLabels={(label_localized) => save(withRow(configs, rows, method, { label_localized }))}
          />
        )}
      </View>
    );
  };

  // The two notes at the top differ in origin: error comes from a write that failed, isLast from a
  // change stopped before any write. Both can show at once.
  return (
    <View style={styles.cards}>
      <SectionLabel first>{t('settings.scope.outletTpl', { outlet: outlet.name })}</SectionLabel>
      <RightNote needs="settings.payment_methods.edit" />
      <SettingsCard
        icon={I.Wallet}
        title={t('settings.payments.title')}
        desc={canEdit ? t('settings.payments.savesItself') : undefined}
      >
        {error && <Note tone="danger">{error}</Note>}
        {isLast && <Note tone="gold">{t('error.code.paymentMethodsEmpty')}</Note>}
        {on.map((row, at) => rowOf(row, at, false))}
        <Press
          label={t('settings.payments.othersTpl', { n: others.length })}
          expanded={showsOthers}
          onPress={() => setShowsOthers(!showsOthers)}
          style={[styles.others, showsOthers && { borderBottomWidth: 1, borderColor: theme.rowRule }]}
        >
          <SubText style={styles.othersLabel}>
            {t('settings.payments.othersTpl', { n: others.length })}
          </SubText>
          <Chevron size={18} color={theme.textMuted} />
        </Press>
        {showsOthers && others.map((row, at) => rowOf(row, on.length + at, false))}
        {!hasCodes && (showsOthers || missesCodes) && <Note>{t('payMethods.noCodes')}</Note>}
        {showsOthers && canEdit && (
          <View style={styles.restore}>
            <GhostButton icon={I.RotateCcw} onPress={() => setIsRestoring(true)}>
              {t('settings.payments.restore')}
            </GhostButton>
          </View>
        )}
      </SettingsCard>
      {isRestoring && (
        <AskSheet
          title={t('settings.payments.restoreTitle')}
          icon={I.RotateCcw}
          lines={[t('settings.payments.restoreBody')]}
          yes={t('settings.payments.restore')}
          tone="brand"
          onClose={() => setIsRestoring(false)}
          onConfirm={async () => {
            // Starts from configs and not from rows, so methods that the panel doesn't show are
            // kept. Whatever isn't among the defaults stays as it was, on or off.
            save(withDefaults(configs));
            setIsRestoring(false);
          }}
        />
      )}
      <MerchantMethodsCard outletId={outlet.id} canEdit={canEdit} />
      <SettingsCard>
        <ToggleRow
          label={t('settings.payments.cashless')}
          desc={t('settings.payments.cashlessDesc')}
          value={outlet.cash_drawer_mode === 'none'}
          disabled={!canSwitchCash}
          last
          onChange={switchCashless}
        />
      </SettingsCard>
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  others: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 56 },
  othersLabel: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  restore: { flexDirection: 'row', paddingVertical: 16 },
});

/*
 * Shows the ordering settings in two scopes. The upper cards belong to the outlet: sales
 * platforms, when guests pay, whether a table comes first, selling beyond the stock, and the order
 * of kitchen tickets; each change is sent right away, without a draft. The lower card sets which
 * order types this device offers, and is kept as preferences. The controls hold no state of their
 * own: they show what the outlet and the hooks say, so a change that fails leaves no wrong value
 * behind in them.
 */
import { SALES_PLATFORMS } from '@meradin/domain/outlet/salesPlatforms';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { patchOutlet, putOutletModule } from '../../../api/outlet/outlets';
import { setBoolPref } from '../../../api/outlet/settingsPrefs';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useOfferedOrderTypes } from '../../../cart/orderTypes';
import { outletPayMode } from '../../../cart/payMode';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { SectionLabel } from '../../../kit/settings/SectionLabel';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { parseKitchenTicketOrder } from '../../../kitchen/reprintRound';
import { offeredPlatforms, PLATFORM_NAME } from '../../../order/salesPlatform';
import { ServerSettings } from '../../../session/permissions/ServerSettings';
import { useHasTables } from '../../../tables/useHasTables';

/**
 * Draws nothing until there is an outlet, so `Ordering` never has to deal with a missing one.
 */
export function OrderingPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <Ordering outlet={outlet} /> : null;
}

/**
 * Translation keys by pay mode, used both for the two options and for the sentence that names the
 * usual mode.
 */
const MODE_NAMES = { pay_first: 'ordering.payFirst', order_first: 'ordering.orderFirst' } as const;
/**
 * The order of the rows. The card marks 'delivery' as its last row by name, so moving it or adding
 * a type after it means changing that test as well.
 */
const TYPES = ['dinein', 'takeaway', 'delivery'] as const;

/** What guests can order, when they pay, and how the kitchen reads it. */
function Ordering({ outlet }: { outlet: Outlet }) {
  const t = useT();
  // The types offered now. When only one is left its toggle is disabled, while the others can
  // still be switched on.
  const types = useOfferedOrderTypes();
  // The platforms that count as offered for this outlet. A toggle sends the whole list anew and
  // not just its own platform, so this one has to be complete.
  const platforms = offeredPlatforms(outlet.sales_platforms);
  const payMode = outletPayMode(outlet);
  // May be missing; then the description leaves out the sentence about what is usual, and either
  // choice is sent as it is.
  const { pay_mode_suggested: suggested } = outlet;
  // Without tables, asking for the table first can't be switched on. If it is on already, the
  // toggle stays usable, so that it can still be switched off.
  const hasTables = useHasTables(outlet.id);
  const sellsOn = oversellAllowed(outlet);
  // Sends one part of the outlet's settings and leaves the others out of the patch. The empty
  // catch is there because nobody awaits this promise: without it a failure would end as an
  // unhandled rejection.
  const change = (part: OutletChange) => {
    // The save status tells whether it worked; what is shown is the outlet's own.
    trackSave(patchOutlet(outlet.id, part)).catch(() => undefined);
  };
  // Switching a platform filters the full list of known platforms: the one tapped follows the
  // toggle, the others stay as offered. With the first and third offered, switching on the second
  // sends first, second, third. The result keeps the known order whatever the order of taps, and
  // can't hold a platform twice.
  return (
    <View style={styles.cards}>
      <SectionLabel>{t('settings.scope.outletTpl', { outlet: outlet.name })}</SectionLabel>
      <ServerSettings needs="settings.outlet.manage">
        <SettingsCard icon={I.Bag} title={t('ordering.platforms')} desc={t('ordering.platformsDesc')}>
          {SALES_PLATFORMS.map((platform, at) => (
            <ToggleRow
              key={platform}
              label={PLATFORM_NAME[platform]}
              value={platforms.includes(platform)}
              last={at === SALES_PLATFORMS.length - 1}
              onChange={(on) =>
                change({
                  sales_platforms: SALES_PLATFORMS.filter((each) =>
                    each === platform ? on : platforms.includes(each),
                  ),
                })
              }
            />
          ))}
        </SettingsCard>
        <SettingsCard icon={I.Send} title={t('ordering.flow')}>
          <SettingsRow
            label={t('ordering.payMode')}
            desc={[
              t(payMode === 'pay_first' ? 'ordering.payFirstDesc' : 'ordering.orderFirstDesc'),
              suggested && t('ordering.usualTpl', { mode: t(MODE_NAMES[suggested]) }),
            ]
              .filter(Boolean)
              .join(' ')}
            controlEnd
          >
            <Segmented
              options={[
                { id: 'pay_first', label: t(MODE_NAMES.pay_first) },
                { id: 'order_first', label: t(MODE_NAMES.order_first) },
              ]}
              value={payMode}
              // What is usual isn't kept as a choice: it follows the type of business.
              onChange={(mode) => change({ pay_mode: mode === suggested ? '' : mode })}
            />
          </SettingsRow>
          <ToggleRow
            label={t('ordering.tableFirst')}
            desc={t(hasTables ? 'ordering.tableFirstDesc' : 'guest.meja.tryNeedTables')}
            value={outlet.table_first === true}
            disabled={!hasTables && !outlet.table_first}
            onChange={(table_first) => change({ table_first })}
          />
          <ToggleRow
            label={t('fitur.mod.jual_melebihi_stok.title')}
            desc={t(sellsOn ? 'ordering.oversellDesc' : 'ordering.noOversellDesc')}
            value={sellsOn}
            onChange={(on) => {
              // This one is a module of the outlet and not a field of it, so it goes by its own
              // request and can't use `change`. It is tracked in the same save status, and its
              // rejection is dropped for the same reason.
              trackSave(putOutletModule(outlet.id, 'jual_melebihi_stok', on)).catch(() => undefined);
            }}
          />
          <SettingsRow label={t('ordering.ticket')} last controlEnd>
            <Segmented
              options={[
                { id: 'category', label: t('ordering.ticketCategory') },
                { id: 'entry', label: t('ordering.ticketEntry') },
              ]}
              value={parseKitchenTicketOrder(outlet.kitchen_ticket_order)}
              onChange={(kitchen_ticket_order) => change({ kitchen_ticket_order })}
            />
          </SettingsRow>
        </SettingsCard>
      </ServerSettings>
      <SectionLabel>{t('settings.scope.device')}</SectionLabel>
      <SettingsCard icon={I.Plate} title={t('ordering.types')} desc={t('ordering.typesDesc')}>
        {TYPES.map((type) => (
          <ToggleRow
            key={type}
            label={t(`orderType.${type}`)}
            value={types.includes(type)}
            // Without any there would be nothing to sell.
            disabled={types.length === 1 && types.includes(type)}
            last={type === 'delivery'}
            onChange={(on) => setBoolPref(`orderType.${type}`, on)}
          />
        ))}
      </SettingsCard>
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });

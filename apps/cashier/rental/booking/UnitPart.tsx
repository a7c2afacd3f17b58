/*
 * Offers the lengths and packages a unit can be booked for, works out the price at the hour asked
 * for, and passes on what is left to pay to the deposit or the platform part. The draft is the
 * caller's and changes through onChange; the config and the known reservations come from caches.
 * One piece of state lives here: a package that had to be let go because the hour or the room
 * didn't allow it. An effect after rendering takes such a package out of the draft and puts it
 * back when it fits again.
 */
import { cancelRuleOf } from '@meradin/domain/booking/reservation';
import { withBookedPackage } from '@meradin/domain/rental/session/bookedPackage';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useKnownReservations } from '../../api/booking/useGuestLists';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { DepositPart } from '../../booking/DepositPart';
import { DEFAULT_HOLD_MIN, type GuestDraft } from '../../booking/desk';
import { getCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { fmtIDR } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { useCan } from '../../session/permissions/useCan';
import { dishesOf, menuChoices, variantPrices } from '../settings/packages/menuChoices';
import { isOnSale } from '../unit/PackageRows';
import { startEstimate } from '../unit/startEstimate';
import { PlatformPart } from './PlatformPart';

/**
 * The usual lengths in minutes. A draft of 90 minutes without a package gets a fifth chip after
 * these, so that its length still shows as selected.
 */
const MINUTES = [60, 120, 180, 240];

/** Of guests who book a unit: how long they want it, what that will cost, and what they pay of it now. */
export function UnitPart(props: {
  draft: GuestDraft;
  tableId: string;
  onChange: (next: Partial<GuestDraft>) => void;
}) {
  const t = useT();
  const locale = useLocale();
  // Without this right neither the choice of platform nor the deposit appears, though a draft that
  // already has a platform still shows its part.
  const mayTakeMoney = useCan('sales.payment.take');
  const { draft, tableId, onChange } = props;
  const { minutes = DEFAULT_HOLD_MIN, packageId, platform, paid = 0 } = draft;
  // The money may be booked already, as it was sent.
  const { wasSent = false } = draft;
  // The booking as last read from the server, if the draft is of a saved one. Its package counts
  // as booked just while the draft stays at the same table; at another one the ordinary offer
  // applies.
  const known = useKnownReservations(getTillOutlet()?.id)?.find(({ id }) => id === draft.id);
  const booked = known?.table_id === tableId ? known.rental_package : null;
  const cached = peekCachedRentalConfig();
  // Null or undefined until a config is cached. Then there are no packages and no estimate, and
  // the lengths can still be chosen.
  const config = cached && withBookedPackage(cached, tableId, booked);
  const unit = config?.units.find(({ table_id }) => table_id === tableId);
  const outlet = config?.outlets.find(({ id }) => id === unit?.outlet_id);
  // In spite of its name this is the hour asked for, in seconds; the present time stands in while
  // no hour is chosen. Sale hours and price are both judged by it.
  const nowSec = Math.floor((draft.at ?? clockNow()) / 1000);
  const { opened } = draft;
  // Guests who keep their hour keep their package, also when they have looked at another room meanwhile.
  const kept = opened?.at === draft.at ? opened?.packageId : null;
  // Table packages of the unit's own class. Those not sold at this hour stay in the list, as
  // disabled chips that say so.
  const packages =
    config?.packages
      .filter(({ kind, kelas_id }) => kind === 'table' && kelas_id === unit?.kelas_id)
      .map((each) => ({
        ...each,
        onSale: each.id === kept || isOnSale(config, tableId, each, nowSec),
      })) ?? [];
  const chosen = packages.find(({ id }) => id === packageId);
  // The draft's package, if it may be sold here and now. Everything below goes by this and not by
  // packageId, which can for one render still name a package that no longer fits.
  const sold = chosen?.onSale ? chosen : undefined;
  // While they look for an hour, the package waits for one at which it is sold.
  const [wanted, setWanted] = useState<string | null>(null);
  // Also one of another class. What is sold no more stays with guests who have booked it.
  const lost = draft.at === null || sold ? undefined : config?.packages.find(({ id }) => id === packageId);
  // Looked for just when the draft has no package, so a choice made meanwhile is never overruled.
  // It also means that lost and found can't both be set.
  const found = packageId ? undefined : packages.find(({ id, onSale }) => onSale && id === wanted);
  // Runs after every render, without a dependency list, and still comes to rest: clearing the
  // package empties lost, and restoring one that is on sale empties found.
  useEffect(() => {
    if (lost) {
      // Remembered before it is cleared, as the draft won't know it any more. The minutes stay, so
      // a two-hour package leaves a booking of two hours.
      setWanted(lost.id);
      onChange({ packageId: null });
    } else if (found) {
      setWanted(null);
      // The length goes along with the package, since the guests may have had other minutes in the
      // draft.
      onChange({ packageId: found.id, minutes: found.duration_min });
    }
  });
  // Dishes to price the package with. For the package already booked its own dishes are added,
  // after those of today's menu.
  const menu = sold
    ? [...menuChoices(getCatalog().items, locale), ...(sold.id === booked?.id ? dishesOf(sold) : [])]
    : [];
  // A package brings its own length; otherwise the draft's minutes count. Menu prices are needed
  // for a package alone.
  const estimate =
    config &&
    startEstimate({
      config,
      tableId,
      nowSec,
      isMember: Boolean(draft.customerId),
      packageId: sold?.id ?? null,
      minutes: sold?.duration_min ?? minutes,
      prices: sold ? variantPrices(menu, getTillOutlet()) : {},
    });
  // What is still to be paid: 200,000 with 50,000 paid leaves 150,000. It never goes below 0, also
  // when a shorter time now costs less than was paid. Null means that no price is known, which is
  // not the same as free.
  const full = estimate ? Math.max(0, estimate.total - paid) : null;
  const terms = cancelRuleOf(outlet?.settings);
  // A draft that came through the platform keeps the choice visible even where the outlet's
  // setting is off. Switching between the two clears the deposit, as its payment method belongs to
  // one of them.
  const hasAyo = platform === 'ayo' || outlet?.settings['booking_ayo'] === true;
  return (
    <>
      <FormPart
        label={t('rental.booking.howLong')}
        hint={estimate ? t('rental.start.dpOfTpl', { total: fmtIDR(estimate.total) }) : undefined}
      >
        <View style={styles.chips}>
          {(MINUTES.includes(minutes) || sold ? MINUTES : [...MINUTES, minutes]).map((each) => (
            <SelectChip
              key={each}
              label={timeSpan(each, t)}
              selected={!sold && each === minutes}
              onPress={() => {
                // Without this the effect would see a draft with no package and put the remembered
                // one back over the length just tapped.
                setWanted(null);
                onChange({ minutes: each, packageId: null });
              }}
            />
          ))}
          {packages.map(({ id, name, duration_min, onSale }) => (
            <SelectChip
              key={id}
              label={onSale ? name : `${name}: ${t('rental.start.notNow')}`}
              selected={id === sold?.id}
              disabled={!onSale}
              onPress={() => onChange({ packageId: id, minutes: duration_min })}
            />
          ))}
        </View>
      </FormPart>
      {mayTakeMoney && hasAyo && (
        <FormPart label={t('rental.booking.from')}>
          <View style={styles.chips}>
            {([null, 'ayo'] as const).map((each) => (
              <SelectChip
                key={each}
                testID={`booking-from-${each ?? 'here'}`}
                label={each ? 'AYO' : t('rental.booking.direct')}
                selected={(platform ?? null) === each}
                // What has been paid there stays paid there.
                disabled={paid > 0 || wasSent}
                onPress={() => onChange({ platform: each, deposit: null })}
              />
            ))}
          </View>
        </FormPart>
      )}
      {platform ? (
        <PlatformPart outletId={unit?.outlet_id ?? ''} draft={draft} full={full} onChange={onChange} />
      ) : (
        mayTakeMoney && <DepositPart draft={draft} full={full} terms={terms} onChange={onChange} />
      )}
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });

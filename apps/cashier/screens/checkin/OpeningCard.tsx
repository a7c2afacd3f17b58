/*
 * Records a membership or a package that a customer already had, without a sale. The card decides
 * whether there is anything to offer and mounts the sheet while it is open, so a reopened sheet
 * starts with fresh fields. Inside, the chosen item decides nearly everything: a package asks for
 * the sessions left and may never expire, a membership asks for a card number and has an end date.
 * Saving passes the guard for that sort of item, then writes, then refreshes the matching list.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { memberOn, paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { refreshMemberships } from '../../api/membership/memberships';
import { recordOpeningMembership } from '../../api/membership/membershipWrites';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { recordOpeningPackage, refreshPackages } from '../../api/packs/packages';
import { useCatalog } from '../../catalog/useCatalog';
import type { MemberCardProps } from '../../customers/book/memberCards';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { heldStill } from '../../kit/form/heldStill';
import { TextField } from '../../kit/form/TextField';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { useGuarded } from '../../session/approval/useGuarded';

/**
 * Counted from the current business day. The calendar gets the resulting date as its today, while
 * the real one is its earliest.
 */
const FURTHEST_DAYS = 800;

/** What was bought before this till was: a time, or sessions that are left. */
export function OpeningCard({ member, onChanged }: MemberCardProps) {
  const t = useT();
  const outlet = useTillOutlet();
  const [isOpen, setOpen] = useState(false);
  const guard = useGuarded('member.opening.create');
  const { knownItemsById } = useCatalog();
  // Memberships billed as monthly_due and day passes are left out; packages are taken as they are.
  // Whether an item can still be sold isn't asked, so something taken off sale can be recorded
  // too.
  const items = [...knownItemsById.values()].filter(
    (item) =>
      (memberOn(outlet) && item.member && item.member.billing !== 'monthly_due' && !item.member.day_pass) ||
      (paketSesiOn(outlet) && item.paket),
  );
  // The sheet relies on this check: it takes the first item without asking whether there is one.
  if (!outlet || !guard.isOffered || items.length === 0) return null;
  return (
    <>
      <GhostButton onPress={() => setOpen(true)}>{t('mbr.opening.open')}</GhostButton>
      {isOpen && (
        <OpeningSheet
          member={member}
          outlet={outlet}
          items={items}
          onClose={() => setOpen(false)}
          onDone={() => {
            setOpen(false);
            onChanged();
          }}
        />
      )}
    </>
  );
}

/**
 * Needs at least one item. Its state lives as long as it is mounted, so closing it throws the
 * entries away.
 */
function OpeningSheet(props: {
  member: ListedCustomer;
  outlet: Outlet;
  items: readonly CatalogItem[];
  onDone: () => void;
  onClose: () => void;
}) {
  const { member, outlet, items } = props;
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const clock = outletClock(outlet);
  // The business day of the outlet, which needn't be the calendar date: it is worked out from the
  // server's clock and the outlet's own settings.
  const today = businessToday(clockNow(), clock);
  const [item, setItem] = useState(items[0]!);
  // Proposes an end 30 days ahead, such as 31 March when today is 1 March. The function form works
  // it out on the first render alone, so later renders don't undo a picked date.
  const [until, setUntil] = useState(() => addDays(today, 30));
  const [cardNo, setCardNo] = useState('');
  /** Of a package; otherwise what the item says. */
  const [never, setNever] = useState<boolean>();
  const [left, setLeft] = useState<Readonly<Record<string, number>>>({});
  const { isFixed, isBusy, error, send } = useOneWrite(null);
  // Both guards are set up on each render, because hooks can't depend on the chosen item. save
  // then picks the one that fits.
  const guards = {
    member: useGuarded('member.opening.create', { title: member.name, requireOnline: true }),
    paket: useGuarded('paket.lot.opening', { title: member.name, requireOnline: true }),
  };
  const contents = item.paket?.contents ?? [];
  // A session the catalog doesn't know is shown under the name of the package itself.
  const nameOf = (itemId: string) => pickName(knownItemsById.get(itemId) ?? item, locale);
  // The switch counts once it has been touched, also when turned off. Until then a package without
  // valid_months never expires, and one with 3 months does. A membership is never endless.
  const isEndless = item.paket !== undefined && (never ?? !item.paket.valid_months);
  // A package needs at least one session left, in any of its contents; a count of 0 is the same as
  // none. Memberships aren't held back by this.
  const isEmpty = item.paket !== undefined && !contents.some(({ item_id }) => left[item_id]);
  const about = { outlet_id: outlet.id, customer_id: member.id, item_id: item.id };
  const record = async (client_event_id: string, token?: string) => {
    if (item.paket) {
      // The chosen day still counts in full: the expiry is the last millisecond before the next
      // business day. If days began at 04:00, an end on 31 March would give 1 April, 03:59:59.999.
      const expires = businessDayStart(addDays(until, 1), clock).getTime() - 1;
      // Contents nobody has set are sent as 0 and not left out, so the record names all that the
      // package consists of.
      const sessions = contents.map(({ item_id }) => ({ item_id, sessions_left: left[item_id] ?? 0 }));
      const lot = { expires_at: isEndless ? null : new Date(expires).toISOString(), contents: sessions };
      await recordOpeningPackage({ client_event_id, ...about, ...lot }, token);
      // Awaited as part of the write, so record isn't done before the packages have been read
      // again.
      await refreshPackages(outlet.id);
    } else {
      const member_no = cardNo.trim();
      // The membership runs from the current business day, whenever it was really bought. A card
      // number of nothing but spaces is trimmed to nothing, and the field is then left out.
      const days = { starts_on: today, ends_on: until, ...(member_no && { member_no }) };
      await recordOpeningMembership({ client_event_id, ...about, ...days }, token);
      await refreshMemberships(outlet.id);
    }
  };
  // The line shown with the request for approval. Sessions at 0 and the date of an endless package
  // become falsy and are filtered out: 3 left of Yoga adds "Yoga ×3", none adds nothing.
  const what = [
    pickName(item, locale),
    ...contents.map(({ item_id }) => left[item_id] && `${nameOf(item_id)} ×${left[item_id]}`),
    !isEndless && dayLabel(until, locale),
  ];
  const save = () =>
    guards[item.paket ? 'paket' : 'member'].run((approval) => send(record, approval, props.onDone), {
      subtitle: what.filter(Boolean).join(' · '),
    });
  return (
    <ButtonSheet
      title={t('mbr.opening.title')}
      subtitle={member.name}
      width={520}
      busy={isBusy}
      onClose={props.onClose}
      notice={error && <Note tone="danger">{error}</Note>}
      label={t('mbr.opening.save')}
      disabled={isEmpty}
      onPress={() => void save()}
    >
      <View style={isFixed && heldStill}>
        <FormPart label={t('mbr.opening.what')}>
          <View style={styles.chips}>
            {items.map((each) => (
              <SelectChip
                key={each.id}
                label={pickName(each, locale)}
                selected={each.id === item.id}
                onPress={() => {
                  setItem(each);
                  // Forgets the switch, so that the next package starts from its own valid_months
                  // and not from a choice made for another.
                  setNever(undefined);
                }}
              />
            ))}
          </View>
        </FormPart>
        {contents.map(({ item_id, sessions }) => (
          <View key={item_id} style={styles.row}>
            <Text style={styles.name}>{t('mbr.opening.leftTpl', { name: nameOf(item_id) })}</Text>
            <CountStepper
              count={left[item_id] ?? 0}
              max={sessions}
              onChange={(count) => setLeft({ ...left, [item_id]: count })}
            />
          </View>
        ))}
        {item.paket ? (
          <ToggleRow label={t('mbr.opening.never')} value={isEndless} onChange={setNever} />
        ) : (
          <FormPart label={t('mbr.opening.cardNo')}>
            <TextField
              value={cardNo}
              maxLength={40}
              editable={!isFixed}
              onChangeText={setCardNo}
              placeholder={t('mbr.opening.cardNoHint')}
              accessibilityLabel={t('mbr.opening.cardNo')}
            />
          </FormPart>
        )}
        {!isEndless && (
          <FormPart label={t('mbr.opening.until')}>
            <MonthGrid
              from={until}
              to={until}
              earliest={today}
              today={addDays(today, FURTHEST_DAYS)}
              onPick={setUntil}
            />
          </FormPart>
        )}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, marginBottom: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});

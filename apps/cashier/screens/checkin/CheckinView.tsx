/*
 * Puts the door list of the till's outlet on screen and turns a press on a person into a sale, a
 * new day pass or a look at the member. Sales go through sellAtDoor, whose answer says whether an
 * order was put aside, and that answer decides the toast. Where no day pass is on sale, the person
 * is kept in state while a sheet makes one, and the sale then goes on with it. The bar counts who
 * has come, through hooks of its own.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { QuickItemSheet } from '../../catalog/quickItem/QuickItemSheet';
import { useItemsHere } from '../../catalog/useItemsHere';
import { requestMember } from '../../customers/book/memberRequest';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { type DoorPerson, type DoorRoads, DoorView } from '../../membership/door/DoorView';
import { useDoorDay } from '../../membership/door/useDoorDay';
import { useOutletMembers } from '../../membership/members/useOutletMembers';
import { useRenewal } from '../../membership/sale/useRenewal';
import { useCan } from '../../session/permissions/useCan';
import { openView } from '../../shell/currentView';
import { Matters } from '../matters/MattersList';
import { sellAtDoor } from './sellAtDoor';

/** The door, with its ways to the till and to the list of members. */
export function CheckinView() {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  const renewalOf = useRenewal();
  const items = useItemsHere();
  const mayMake = useCan('menu.item.create');
  const [passFor, makePassFor] = useState<DoorPerson | null>(null);
  // The callbacks close over the outlet, the items and the rights, so the object is built anew
  // when one of these changes. Null stands for a till without an outlet, and the view then draws
  // nothing.
  const roads = useMemo((): DoorRoads | null => {
    if (!outlet) return null;
    const sell: DoorRoads['onSell'] = (person) => {
      if (sellAtDoor(outlet, person)) toast.show(t('till.putAside'));
    };
    return {
      onRenew: (person, planItemId) => {
        const plan = renewalOf(planItemId);
        if (sellAtDoor(outlet, person, plan)) toast.show(t('till.putAside'));
        // The sale has begun by now, with or without a plan. When the person had one that
        // renewalOf doesn't find, the cart holds just the person, and this asks the cashier to
        // choose. Without a planItemId nothing is said.
        if (planItemId && !plan) toast.show(t('mbr.choosePlan'), { wrap: true });
      },
      onSell: sell,
      onDayPass: (person) => {
        const pass = items.find(({ member, is_sellable }) => member?.day_pass && is_sellable);
        // Making a pass is offered when none can be sold, the cashier has the right to and the
        // till isn't known to be offline. The sale waits in passFor until the sheet answers.
        if (!pass && mayMake && !isOfflineConfirmed()) return makePassFor(person);
        if (!pass) {
          const why = t(mayMake ? 'mbr.door.noDayPassOffline' : 'mbr.door.noDayPass');
          return void toast.show(why, { tone: 'warn', wrap: true });
        }
        if (sellAtDoor(outlet, person, pass)) toast.show(t('till.putAside'));
      },
      onView: ({ customerId }) => {
        void requestMember(customerId);
        openView('member-bon');
      },
    };
  }, [outlet, items, renewalOf, mayMake, t, toast]);
  if (!outlet || !roads) return null;
  return (
    <>
      <DoorView outlet={outlet} roads={roads} matters={<Matters outlet={outlet} />} />
      {passFor && (
        <QuickItemSheet
          name={t('mbr.door.act.day_pass')}
          isDayPass
          onClose={() => makePassFor(null)}
          onCreated={(pass) => {
            // Closing the sheet first is harmless to the sale: passFor is a constant of this
            // render and still names the person after the state is set to null.
            makePassFor(null);
            if (sellAtDoor(outlet, passFor, pass)) toast.show(t('till.putAside'));
          }}
        />
      )}
    </>
  );
}

/** The top bar of the tablet: how many have come. */
export function CheckinBar() {
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useTillOutlet();
  return (
    <View style={styles.bar}>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {t('mbr.door.title')}
      </Text>
      {outlet && <Came key={outlet.id} outlet={outlet} colour={theme.textSub} />}
    </View>
  );
}

/**
 * A component of its own because its hooks need an outlet, and hooks can't be called
 * conditionally. The key on the outlet's id gives another outlet a fresh start.
 */
function Came({ outlet, colour }: { outlet: Parameters<typeof useDoorDay>[0]; colour: string }) {
  const t = useT();
  const members = useOutletMembers(outlet);
  const came = useDoorDay(outlet, members);
  // Counts people, not visits: two entries of one customer and one of another make 2.
  const n = new Set(came.map(({ customerId }) => customerId)).size;
  return (
    <Text numberOfLines={1} style={[styles.sub, { color: colour }]}>
      {t('mbr.door.cameTpl', { n })}
    </Text>
  );
}

const styles = StyleSheet.create({
  bar: { flexShrink: 1, paddingHorizontal: 8 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 17 },
});

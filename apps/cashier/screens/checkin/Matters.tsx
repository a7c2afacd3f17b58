/*
 * Lists open questions about memberships and prepaid packages, and offers the buttons that settle
 * them. Both lists are fetched together, tagged with where they came from and kept as one; a
 * stream signal fetches them again. Whatever is decided goes through settle, which shows a failure
 * and then reloads, so a row leaves after the server's answer and not on the press. Charging is
 * the exception: it writes nothing here but starts a sale that carries the matter's ref, and
 * matters found by useChargedMatters are hidden.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { memberOn, paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import type { MemberAttentionItem } from '@meradin/wire/membership/memberships';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaketAttentionItem } from '@meradin/wire/packs/packages';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import {
  fetchMemberAttention,
  ownMembership,
  reviewMemberMatter,
} from '../../api/membership/membershipWrites';
import { fetchPackagesAttention, resolveOverdraw, setPackageOwner } from '../../api/packs/packages';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { newClientEventId } from '../../api/write/clientEventId';
import { useCatalog } from '../../catalog/useCatalog';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtNum } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { sellAtDoor } from './sellAtDoor';
import { useChargedMatters } from './useChargedMatters';

/**
 * The tag tells the two apart where their fields differ: a member matter is known by ref_id, a
 * package matter by ref.
 */
type Matter = (MemberAttentionItem & { of: 'member' }) | (PaketAttentionItem & { of: 'paket' });

/** What no till could decide, of members and of what was paid ahead: somebody at the counter knows. */
export function Matters({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { knownItemsById } = useCatalog();
  const charged = useChargedMatters(outlet.id);
  const [matters, setMatters] = useState<readonly Matter[]>([]);
  // The matter that waits for an owner. It also keeps the customer search open, which closes when
  // this is null.
  const [unowned, setUnowned] = useState<Matter | null>(null);
  const waive = useGuarded('paket.lot.adjust', { title: t('matters.waive'), requireOnline: true });
  // A service that is switched off counts as an empty list, so the other one still loads. If
  // either request fails, neither list is replaced and the matters shown before stay.
  const load = useCallback(() => {
    const members = memberOn(outlet) ? fetchMemberAttention(outlet.id) : Promise.resolve([]);
    const packages = paketSesiOn(outlet) ? fetchPackagesAttention(outlet.id) : Promise.resolve([]);
    Promise.all([members, packages]).then(
      ([one, other]) =>
        setMatters([
          ...one.map((matter) => ({ ...matter, of: 'member' as const })),
          ...other.map((matter) => ({ ...matter, of: 'paket' as const })),
        ]),
      // Without a connection there is nothing to decide.
      () => undefined,
    );
  }, [outlet]);
  // What the subscription returns is handed to React as the cleanup. Another outlet makes a new
  // load, so the old listener goes before the new one comes.
  useEffect(() => {
    load();
    return onCatalogStreamSignal('members_changed', load);
  }, [load]);
  // Failures end here as a toast, so callers may drop the promise. The reload follows a failure
  // too: the matter may have been settled elsewhere, and the list should show what the server
  // holds.
  const settle = useOneAtATime(async (work: () => Promise<unknown>) => {
    try {
      await work();
    } catch (error) {
      toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });
    }
    load();
  });
  const give = (matter: Matter, customer_id: string) => {
    // The event id is made once for the press, outside the work that settle runs.
    const body = { client_event_id: newClientEventId(), customer_id };
    void settle(() =>
      matter.of === 'member' ? ownMembership(matter.ref_id, body) : setPackageOwner(matter.ref, body),
    );
  };
  const actionOf = (matter: Matter) => {
    // Asked before the two sorts are told apart, since a missing owner occurs in both and is
    // settled by picking a customer.
    if (matter.kind === 'member_unowned' || matter.kind === 'no_owner') {
      return { label: t('matters.choose'), press: () => setUnowned(matter) };
    }
    if (matter.of === 'member') {
      return { label: t('matters.seen'), press: () => void settle(() => reviewMemberMatter(matter)) };
    }
    // Serves as the button's label and is also sent as the reason, so the server gets it in the
    // language of the till.
    const reason = t('matters.waive');
    // The guard comes first and the write second: settle starts inside the callback of waive.run,
    // which hands over the approval. An approval without a token, or with an empty one, is sent as
    // undefined.
    const press = () =>
      void waive.run((approval) =>
        settle(() =>
          resolveOverdraw(
            matter.ref,
            { client_event_id: newClientEventId(), reason },
            approval?.token || undefined,
          ),
        ),
      );
    // Who isn't offered the waiver gets no button for it, though the row stays and may still be
    // charged.
    return waive.isOffered ? { label: reason, press } : null;
  };
  /** What was used without having been paid ahead is paid as usual. */
  const chargeOf = (matter: Matter) => {
    // A charge needs something to sell and somebody to sell it to. A matter without an item or a
    // customer, or whose item the catalog doesn't know, gets no such button.
    if (matter.of !== 'paket' || matter.kind === 'no_owner' || !matter.item_id || !matter.customer_id) return;
    const item = knownItemsById.get(matter.item_id);
    if (!item) return;
    const person = { customerId: matter.customer_id, name: matter.customer_name ?? '' };
    return {
      label: t('matters.charge', { amount: fmtNum(item.unit_price_minor) }),
      press() {
        // The item goes into the cart as an ordinary line, with the matter's ref beside it as
        // paketCharge. Nothing is sent to settle the matter from here.
        if (sellAtDoor(outlet, person, item, { paketCharge: matter.ref })) toast.show(t('till.putAside'));
      },
    };
  };
  // Joins what is known and skips the rest: a customer and an order but an unknown item give "Rina
  // Sari, 12", and a member matter has the name at most. An empty result leaves out the second
  // line of the row.
  const aboutOf = (matter: Matter) => {
    const item = matter.of === 'paket' && matter.item_id ? knownItemsById.get(matter.item_id) : undefined;
    const order = matter.of === 'paket' ? matter.order_number : undefined;
    return [matter.customer_name, item && pickName(item, locale), order].filter(Boolean).join(', ');
  };
  // A charged package matter is hidden here even while the fetched list still has it. Member
  // matters are never filtered.
  const open = matters.filter((matter) => matter.of !== 'paket' || !charged.has(matter.ref));
  if (open.length === 0) return null;
  return (
    <View style={styles.list}>
      <Text role="heading" style={styles.heading}>
        {t('matters.title')}
      </Text>
      {open.map((matter) => {
        const action = actionOf(matter);
        const charge = chargeOf(matter);
        const about = aboutOf(matter);
        return (
          <View
            key={`${matter.kind} ${matter.of === 'member' ? matter.ref_id : matter.ref}`}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <View style={styles.what}>
              <Text style={styles.text}>{t(`matters.kind.${matter.kind}`)}</Text>
              {about !== '' && <Text style={[styles.about, { color: theme.textSub }]}>{about}</Text>}
            </View>
            <View style={styles.buttons}>
              {action && <GhostButton onPress={action.press}>{action.label}</GhostButton>}
              {charge && <GhostButton onPress={charge.press}>{charge.label}</GhostButton>}
            </View>
          </View>
        );
      })}
      <CustomerSearchSheet
        open={unowned !== null}
        onClose={() => setUnowned(null)}
        onPick={({ id }) => {
          // The write is started and the sheet closes without waiting for it. If it fails, the
          // reload brings the matter back to be chosen for again.
          if (unowned) give(unowned, id);
          setUnowned(null);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 4, paddingTop: 16 },
  heading: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    flexWrap: 'wrap',
    gap: 12,
    borderTopWidth: 1,
    paddingVertical: 8,
  },
  what: { flexGrow: 1, flexShrink: 1, flexBasis: 180, minWidth: 0 },
  buttons: { flexDirection: 'row', gap: 8 },
  text: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});

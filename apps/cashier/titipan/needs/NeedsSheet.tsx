/*
 * Turns each need into a card that says who it is about, what happened and what can be done. The
 * kind of need decides the text and the buttons: reprint or leave a duplicate, send refused
 * entries again, write to the customer, open the queue, or hand money back. Handing back puts the
 * parked money into local state, which opens a second sheet over this one; the other actions go to
 * the caller, the sync actions or another view.
 */
import { waMeLink, waPhone } from '@meradin/domain/contact/waMeLink';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { isDeviceRevokedEntry, isTooLate } from '../../api/outbox/queue/kinds';
import type { RecordScope } from '../../api/titipan/notaRecords';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openView } from '../../shell/currentView';
import { entryAmountMinor, entryTitle } from '../../sync/entryTexts';
import { rejectedHelpKey } from '../../sync/laneTexts';
import { syncErrorCopy } from '../../sync/syncErrorCopy';
import { useSyncActions } from '../../sync/useSyncActions';
import type { Goods } from '../board/goods';
import { HandedBackSheet, type Parked } from './HandedBackSheet';
import type { Need } from './needs';

/**
 * The label is also the React key of its button, so two acts on one card must not share a label.
 */
interface Act {
  label: string;
  run: () => void;
}

/** What waits for somebody's decision, one card each. */
export function NeedsSheet(props: {
  needs: readonly Need[];
  /** To tell who has the same number. */
  all: readonly Goods[];
  scope: RecordScope;
  onReprint: (goods: Goods) => void;
  onDismiss: (orderId: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { needs, all, scope, onClose } = props;
  const { resend, busy } = useSyncActions();
  // Null means that no money is being handed back; otherwise it holds what the second sheet needs,
  // the entries and their sum included.
  const [returned, handBack] = useState<Parked | null>(null);

  const seeQueue: Act = {
    label: t('titipanNeeds.detail'),
    run: () => {
      onClose();
      openView('sinkron');
    },
  };

  // Settles the kinds one after another, and each return narrows what is left. After the first
  // three only 'refused' and 'other' remain, and both carry outbox entries.
  function cardOf(need: Need): { title: string; body: string; acts: readonly Act[] } {
    const { goods, nota } = need;
    if (need.kind === 'returnedTwice') {
      const amount = fmtIDR(need.returned.amount);
      return {
        title: t('titipanNeeds.returnedTwice', { amount, day: need.day }),
        body: t('titipanNeeds.returnedTwiceBody'),
        acts: [],
      };
    }
    if (need.kind === 'duplicate') {
      // Takes off the counter at the end: 'LDY-A-0142·2' becomes 'LDY-A-0142'. A number without
      // one stays as it is.
      const base = nota.replace(/·\d+$/, '');
      // Looks for the order that bears the bare number. Goods are set on each duplicate that
      // needsOf builds, though the type leaves them optional.
      const other = all.find(
        ({ order_id, nota_number }) => order_id !== goods!.order_id && nota_number === base,
      );
      // If the other order isn't on the board, the card names the number alone.
      return {
        title: t('titipanNeeds.duplicate'),
        body: other
          ? t('titipanNeeds.duplicateOf', { nota: shortNota(base), name: other.customer_name })
          : t('titipanNeeds.duplicateAlone', { nota: shortNota(base) }),
        acts: [
          { label: t('titipanNeeds.reprint'), run: () => props.onReprint(goods!) },
          { label: t('titipanNeeds.leave'), run: () => props.onDismiss(goods!.order_id) },
        ],
      };
    }
    if (need.kind === 'paidTwice') {
      // Without a phone that gives a link there is no button for writing; the card keeps its other
      // acts.
      const phone = waPhone(goods?.customer_phone_e164 ?? null);
      const link = phone && waMeLink(phone, '');
      // Runs only from a button that exists when there is a link. If the phone can't open it,
      // nothing happens.
      const write = () => Linking.openURL(link!).catch(() => undefined);
      const writeTo = link ? [{ label: t('titipanNeeds.write'), run: write }] : [];
      // Each till has handed over what was paid too much.
      const { hand_back_minor: back = 0 } = need.entry.body;
      // With an amount already handed over, the card names that amount and offers no second
      // payback, only writing and the queue.
      if (back > 0) {
        const amount = fmtIDR(back);
        return {
          title: t('titipanNeeds.backTwice', { amount }),
          body: t('titipanNeeds.backTwiceBody'),
          acts: [...writeTo, seeQueue],
        };
      }
      return {
        title: t('titipanNeeds.twice', { amount: fmtIDR(need.taken) }),
        body: t('titipanNeeds.twiceBody'),
        acts: [
          {
            label: t('titipanNeeds.handedBack'),
            // One entry makes the whole group here, since needsOf never folds a double payment
            // into another need.
            run: () => handBack({ nota, entries: [need.entry], amount: need.taken }),
          },
          ...writeTo,
        ],
      };
    }
    // The first entry speaks for its group: where a refused order has its deposit behind it, the
    // reason shown is that of the order.
    const entry = need.kind === 'refused' ? need.entries[0] : need.entry;
    const title = t('titipanNeeds.refused');
    const why = syncErrorCopy(entry.lastError ?? '', t, entry.kind);
    // Nothing that a removed device sends again is taken.
    if (isDeviceRevokedEntry(entry))
      return { title, body: `${why} ${t(rejectedHelpKey(entry))}`, acts: [seeQueue] };
    // No nota number is known here, so there is only the general help and the way to the queue.
    if (need.kind === 'other') return { title, body: t(rejectedHelpKey(entry)), acts: [seeQueue] };
    const { entries, taken: amount } = need;
    // One late entry takes away sending again for the whole group, because the group is sent
    // together.
    const isLate = entries.some(isTooLate);
    const what = t(isLate ? 'titipanNeeds.takenTooLate' : 'titipanNeeds.taken', { amount: fmtIDR(amount) });
    // With 50.000 taken and nothing late, the card offers sending again, handing back and the
    // queue. With nothing taken, it shows the reason alone and has no payback button.
    return {
      title,
      body: amount > 0 ? `${why} ${what}` : why,
      acts: [
        ...(isLate ? [] : [{ label: t('titipanNeeds.resend'), run: () => void resend(...entries) }]),
        ...(amount > 0
          ? [{ label: t('titipanNeeds.handedBack'), run: () => handBack({ nota, entries, amount }) }]
          : []),
        seeQueue,
      ],
    };
  }

  // The line on top of a card: number and customer where goods are concerned, else what the entry
  // is and its amount. Empty parts fall out, so no stray blank or dot is left.
  function whoOf(need: Need): string {
    if (need.kind === 'returnedTwice') return `${shortNota(need.nota)} ${need.returned.customer_name}`;
    if (need.kind !== 'other') {
      const { goods, nota } = need;
      return [shortNota(nota), goods?.customer_name ?? customerOf(need)].filter(Boolean).join(' ');
    }
    // An amount of zero or none is dropped by the filter instead of being printed.
    const amount = entryAmountMinor(need.entry);
    return [entryTitle(need.entry, t), amount && fmtIDR(amount)].filter(Boolean).join(' · ');
  }

  return (
    <ModalSheet onClose={onClose} icon={I.AlertTri} iconTone="gold" title={t('titipanBoard.needsAction')}>
      {needs.map((need) => (
        <Card key={need.key} who={whoOf(need)} {...cardOf(need)} isBusy={busy} />
      ))}
      {returned && <HandedBackSheet scope={scope} {...returned} onClose={() => handBack(null)} />}
    </ModalSheet>
  );
}

/** As this till knew them: of an order that is gone, the board says nothing. */
function customerOf(need: Need): string | undefined {
  // Reads the first entry alone; the other kinds give no name here.
  const entry = need.kind === 'refused' ? need.entries[0] : undefined;
  if (entry?.kind === 'openTab') return entry.body.customer_name;
  return entry?.kind === 'partialPayment' ? entry.customerName : undefined;
}

/**
 * While a sync action runs, all buttons of the card are disabled, those that don't sync included.
 */
function Card(props: { who: string; title: string; body: string; acts: readonly Act[]; isBusy: boolean }) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.card, { borderColor: theme.rowRule }]}>
      <Text style={styles.who}>{props.who}</Text>
      <Text style={[styles.title, { color: theme.tonesRose.fg }]}>{props.title}</Text>
      <SubText>{props.body}</SubText>
      <View style={styles.acts}>
        {props.acts.map(({ label, run }) => (
          <GhostButton key={label} disabled={props.isBusy} onPress={run}>
            {label}
          </GhostButton>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4, paddingVertical: 14, borderBottomWidth: 1 },
  who: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  acts: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
});

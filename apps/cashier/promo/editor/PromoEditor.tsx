/*
 * Draws the promotion editor in two steps: without a draft it offers the kinds, with one it shows
 * the form. The editing state lives in `promoEditing`; fields send their changes there, and the
 * result comes back as the `editing` prop. From the draft the form derives a usual name, the
 * faults, a summary in words and an example of what a guest pays. Saving lays the edit over
 * freshly fetched offers when an existing one is changed, then closes the editor or shows the
 * faults.
 */
import { memberOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import { type PromoPreview, previewFor } from '@meradin/domain/promo/draft/previewFor';
import type { PromoDraft } from '@meradin/domain/promo/draft/promoDraft';
import {
  autoName,
  MONEY_PARAMS,
  type PromoMessage,
  ruleSummary,
} from '@meradin/domain/promo/draft/promoMessages';
import { rentalPromoExample } from '@meradin/domain/promo/draft/rentalPromoExample';
import { rentalPromoSample } from '@meradin/domain/promo/draft/rentalTargets';
import { validateDraft, validateRentalDraft } from '@meradin/domain/promo/draft/validateDraft';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { includesTax } from '@meradin/domain/rental/session/snapshot';
import type { PromotionKind } from '@meradin/wire/promo/promotions';
import { useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchPromotions } from '../../api/promo/promotions';
import { mayBeDone } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { scrollToRow } from '../../kit/keyboard/scrollToRow';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalCloseButton } from '../../kit/modal/ModalCloseButton';
import { Press } from '../../kit/Press';
import { AmountText } from '../../kit/pad/AmountText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { exampleTaxes } from './exampleTaxes';
import { Fault } from './Fault';
import {
  backToKinds,
  changeDraft,
  changeEditing,
  chooseKind,
  closeSaved,
  followOffers,
  keepUnanswered,
  laidOver,
  type PromoEditing,
} from './promoEditing';
import { TargetFields } from './RentalFields';
import { RuleFields } from './RuleFields';
import { savePromotion } from './savePromotion';
import { TimesFields } from './TimesFields';
import { useLeavePromoEditor } from './useLeavePromoEditor';
import { usePromoItems } from './usePromoItems';
import { useRentalSetup } from './useRentalSetup';

const KINDS: readonly PromotionKind[] = [
  'bxgy',
  'bundle_price',
  'percent_off',
  'threshold_spend',
  'fixed_off',
];
/**
 * Offered only where there is a rental setup. `percent_off` and `fixed_off` stand in both lists,
 * so a kind alone doesn't say what an offer is about; the target has to go with it.
 */
const TIME_KINDS: readonly PromotionKind[] = ['play_pay', 'percent_off', 'fixed_off'];
/** How each trade sells; where there is one way only, there is nothing to choose. */
const ORDER_TYPES: Record<Vertical, readonly string[]> = {
  fnb: ['dine_in', 'takeaway', 'delivery'],
  retail: ['in_store', 'delivery'],
  service: [],
};

/**
 * Parameters arrive as raw values, and only names in `MONEY_PARAMS` are written as rupiah. A new
 * parameter that holds money has to be in that set, or it shows as a bare number.
 */
function messageText(t: Translate, { key, params = {} }: PromoMessage): string {
  const shown = Object.entries(params).map(([name, value]) => [
    name,
    MONEY_PARAMS.has(name) ? fmtIDR(Number(value)) : value,
  ]);
  return t(`settings.promo.editor.${key}`, Object.fromEntries(shown));
}

/** Makes or changes an offer, and says all the while what a guest would pay. */
export function PromoEditor({ editing }: { editing: PromoEditing }) {
  const t = useT();
  const theme = useThemeOnly();
  // Together these two tell the state of the screen: no draft means that the kind is still to be
  // chosen, a draft without a promotion is a new offer, and a promotion is one being changed.
  const { draft, promotion } = editing;
  const setup = useRentalSetup();
  const leave = useLeavePromoEditor();
  const kindsOf = (target: PromoDraft['target'], kinds: readonly PromotionKind[]) =>
    kinds.map((kind) => {
      // Keeps apart the kinds that stand in both groups: `percent_off` on orders,
      // `time_percent_off` on time. The name of the kind is shared, but the example text and the
      // test id go by this key.
      const key = target === 'order' ? kind : `time_${kind}`;
      return (
        <Press
          key={key}
          testID={`promo-kind-${key}`}
          onPress={() => chooseKind(kind, target)}
          style={[styles.kind, { borderColor: theme.chipBorder }]}
        >
          <Text style={styles.kindName}>{t(`promoEditor.kind.${kind}`)}</Text>
          <SubText style={styles.kicker}>{t(`promoEditor.example.${key}`)}</SubText>
        </Press>
      );
    });
  // The way back to the kinds is there only for a new draft. With a promotion, or once `mayExist`
  // is set, the kind can't be chosen again, as the offer may already be stored under it. Without a
  // rental setup the kinds stand as one list with no group headings.
  return (
    <View style={styles.editor}>
      <View style={styles.head}>
        {draft && !promotion && !editing.mayExist && (
          <Press label={t('promoEditor.back')} onPress={backToKinds} style={styles.back}>
            <I.ChevronL size={22} color={theme.text} />
          </Press>
        )}
        <View style={styles.titles}>
          <SubText style={styles.kicker}>{t(promotion ? 'promoEditor.edit' : 'promoEditor.new')}</SubText>
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {promotion?.internal_name ?? t(draft ? `promoEditor.kind.${draft.kind}` : 'promoEditor.which')}
          </Text>
        </View>
        <ModalCloseButton accessibilityLabel={t('common.close')} onPress={leave} />
      </View>
      {draft ? (
        <Form editing={editing} setup={setup} />
      ) : (
        <KeyboardScrollView style={styles.scroll} contentContainerStyle={styles.kinds}>
          {setup && <SubText style={styles.group}>{t('promoEditor.onOrder')}</SubText>}
          {kindsOf('order', KINDS)}
          {setup && <SubText style={styles.group}>{t('promoEditor.onTime')}</SubText>}
          {setup && kindsOf('rental_time', TIME_KINDS)}
        </KeyboardScrollView>
      )}
    </View>
  );
}

function Form({ editing: typed, setup }: { editing: PromoEditing; setup: RentalConfig | null }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const sold = usePromoItems();
  const { busy, attempt } = useAttempt({ failedKey: 'presetEditor.failed', inToast: true });
  // `PromoEditor` renders the form only when there is a draft, and this assertion rests on that.
  const draft = typed.draft!;
  const { isForMembers, orderTypes } = typed;
  const isTime = draft.target === 'rental_time';
  // What was typed before for an offer on orders isn't asked for here.
  const times = isTime && !typed.promotion ? { ...typed.times, code: '', methods: [] } : typed.times;
  // From here on the form and the save use this copy. What was typed in the emptied fields stays
  // in the outside state until a change writes these times back.
  const editing = { ...typed, times };
  const outlet = useTillOutlet();
  // Without an outlet the order types of `fnb` are shown.
  const vertical = outlet?.vertical ?? 'fnb';
  // What an earlier version let somebody choose can be taken back.
  const types = [...new Set([...ORDER_TYPES[vertical], ...orderTypes])];
  // On a cramped screen the example in the foot gives way, and only the save button stays.
  const isCramped = useIsCramped();
  const scroll = useRef<ScrollView>(null);
  const timing = useRef<View>(null);
  const naming = useRef<View>(null);
  const own = autoName(draft);
  // Made from the draft on each render, so the usual name follows the rule until somebody types
  // one. While none can be made, the field has only its placeholder.
  const usual = own ? messageText(t, own) : '';
  // Once the field was touched, the typed text counts even when it was cleared, so a cleared name
  // is a missing one and doesn't fall back on the usual. The draft is a parameter because a save
  // names the laid-over draft, not the one on the screen.
  const nameOf = (typed: PromoDraft) => (typed.nameTouched ? typed.name : usual).trim();
  const name = nameOf(draft);
  // Nothing is marked until `showsFaults` is set, as a refused save does. The check gets the name
  // as shown, since an untouched `draft.name` isn't the one that would be saved.
  const faults = editing.showsFaults ? validateDraft({ ...draft, name }) : new Set<never>();
  // Null while the draft is too incomplete for an example; the foot then says so and the save
  // button is passed as inactive.
  const preview = isTime ? timePreview(draft, setup, t) : orderPreview(draft, sold, outlet);
  const summary = ruleSummary(draft, sold.itemsById);
  /** What is missing may stand below the fold, where nobody has been yet. */
  const showFirstFault = () => {
    // Checked afresh and not read from `faults`: that set belongs to the render before
    // `showsFaults` was switched on and may still be empty.
    const missing = validateDraft({ ...draft, name });
    const isNameAlone = missing.has('name') && missing.size === 1;
    // No fault in the draft leads to the times, a missing name alone to the name field, and the
    // rest to the top, where the rule fields are. With the name and one more thing missing, the
    // size is 2 and the form goes to the top.
    const row = missing.size === 0 ? timing.current : isNameAlone ? naming.current : null;
    if (!scroll.current) return;
    if (row) scrollToRow(scroll.current, row);
    else scroll.current.scrollTo({ y: 0, animated: true });
  };
  // The order counts: the fetched offers are followed first, then the edit is laid over them, and
  // only that result is saved. A new offer has no stored one to catch up with, so it skips the
  // request.
  const save = () =>
    attempt(async () => {
      // This till may not have heard yet of what was changed elsewhere.
      const offers = editing.promotion ? await fetchPromotions() : [];
      followOffers(offers);
      const current = laidOver(editing, offers);
      // Taken once, so the toast tells the same name that was saved.
      const called = nameOf(current.draft!);
      const isSaved = await savePromotion(current, called).catch((failure) => {
        // After some failures the offer may have been saved all the same, so the edit is kept as
        // unanswered. The error must be thrown on: swallowed, it would leave `isSaved` undefined,
        // and the form would show faults in place of the failure.
        if (mayBeDone(failure)) keepUnanswered(editing);
        throw failure;
      });
      if (isSaved) {
        toast.show(t('promoEditor.savedTpl', { name: called }), { tone: 'success' });
        closeSaved(editing);
      } else {
        changeEditing({ showsFaults: true });
        showFirstFault();
      }
    });
  // Makes a new array in either case: with only `dine_in` chosen, a tap on `delivery` gives both,
  // and a second tap leaves `dine_in` alone.
  const toggleType = (type: string) =>
    changeEditing({
      orderTypes: orderTypes.includes(type)
        ? orderTypes.filter((each) => each !== type)
        : [...orderTypes, type],
    });
  const tone = summary?.tone === 'warn' ? theme.tonesGold : theme.tonesGreen;
  // The fields scroll while the foot stays in sight below them. Faults in the rental targets are
  // checked apart from `faults`, which come from `validateDraft`. Going back to everybody also
  // empties `usesEach`, so nothing typed for members is carried along. The timing and naming views
  // are there as places for `showFirstFault` to scroll to.
  return (
    <>
      <KeyboardScrollView ref={scroll} style={styles.scroll} contentContainerStyle={styles.form}>
        <RuleFields draft={draft} faults={faults} />
        {isTime && setup && (
          <TargetFields
            draft={draft}
            setup={setup}
            isFaulty={editing.showsFaults && validateRentalDraft(draft).has('rentalTargets')}
          />
        )}
        {summary && (
          <View style={[styles.summary, { backgroundColor: tone.bg }]}>
            <Text style={[styles.told, { color: tone.fg }]}>
              {summary.parts.map((part) => messageText(t, part)).join(' ')}
            </Text>
          </View>
        )}
        <FormPart label={t('promoEditor.who')}>
          <SegmentedTabs
            fullWidth
            segments={[
              { id: 'all', label: t('promoEditor.everybody') },
              {
                id: 'members',
                label: t(memberOn(getTillOutlet()) ? 'promoEditor.registered' : 'promoEditor.members'),
              },
            ]}
            value={isForMembers ? 'members' : 'all'}
            onChange={(who) =>
              changeEditing(
                who === 'members'
                  ? { isForMembers: true }
                  : { isForMembers: false, times: { ...editing.times, usesEach: '' } },
              )
            }
          />
        </FormPart>
        {!isTime && types.length > 0 && (
          <FormPart label={t('promoEditor.types')} hint={t('promoEditor.typesHint')}>
            <View style={styles.chips}>
              {types.map((type) => (
                <SelectChip
                  key={type}
                  label={t(`fulfillment.${type}`)}
                  selected={orderTypes.includes(type)}
                  onPress={() => toggleType(type)}
                />
              ))}
            </View>
          </FormPart>
        )}
        {!isTime && (
          <FormPart label={t('promoEditor.others')} hint={t('promoEditor.othersHint')}>
            <SegmentedTabs
              fullWidth
              segments={[
                { id: 'with', label: t('promoEditor.combines') },
                { id: 'alone', label: t('promoEditor.alone') },
              ]}
              value={editing.combines ? 'with' : 'alone'}
              onChange={(how) => changeEditing({ combines: how === 'with' })}
            />
          </FormPart>
        )}
        <View ref={timing}>
          <TimesFields
            times={times}
            showsFaults={editing.showsFaults}
            isTime={isTime}
            promotion={editing.promotion}
          />
        </View>
        <View ref={naming}>
          <FormPart label={t('promoEditor.name')} more={faults.has('name') && <Fault name="name" />}>
            <TextField
              value={draft.nameTouched ? draft.name : usual}
              maxLength={60}
              placeholder={t('promoEditor.namePlaceholder')}
              accessibilityLabel={t('promoEditor.name')}
              onChangeText={(text) => changeDraft({ name: text, nameTouched: true })}
            />
          </FormPart>
        </View>
      </KeyboardScrollView>
      <View style={[styles.foot, { borderColor: theme.surfaceBorder }]}>
        {!isCramped && (
          <>
            {preview?.rows.map((row) => (
              <Row
                key={row.name}
                label={row.qty === null ? row.name || t('promoEditor.basket') : `${row.qty} ${row.name}`}
                amount={row.amount}
              />
            ))}
            {preview && <Row isGreen label={name || t('promoEditor.promo')} amount={-preview.off} />}
            {preview?.taxes.map(([code, amount]) => (
              <Row key={code} label={t(`tax.code.${code}`)} amount={amount} />
            ))}
            <View style={styles.pay}>
              <Text style={styles.kindName}>
                {t(preview ? 'promoEditor.pays' : 'promoEditor.incomplete')}
              </Text>
              {preview && <AmountText size={32}>{fmtIDR(preview.pay)}</AmountText>}
            </View>
            {preview && !isTime && (
              <SubText style={[styles.kicker, styles.how]}>{t('promoEditor.howGiven')}</SubText>
            )}
          </>
        )}
        <PrimaryCta label={t('common.save')} busy={busy} inactive={!preview} onPress={() => void save()} />
      </View>
    </>
  );
}

/**
 * Offers on orders and on time both end in this shape, so the foot draws them with the same rows.
 */
interface Preview extends PromoPreview {
  /** On top of the prices, and part of what is paid. */
  taxes: [code: string, amount: number][];
}

function orderPreview(
  draft: PromoDraft,
  { items, itemsById, menu }: ReturnType<typeof usePromoItems>,
  outlet: ReturnType<typeof useTillOutlet>,
): Preview | null {
  const example = previewFor(draft, itemsById, items);
  if (!example) return null;
  const taxes = exampleTaxes(example, menu, outlet);
  // The sum starts from the example's own `pay`, to which the taxes are added: 40,000 with taxes
  // of 2,000 and 4,200 gives 46,200. An empty list leaves it at 40,000.
  return { ...example, taxes, pay: taxes.reduce((sum, [, amount]) => sum + amount, example.pay) };
}

/** One session worked out at the price of a unit that the offer is for. */
function timePreview(draft: PromoDraft, setup: RentalConfig | null, t: Translate): Preview | null {
  // A draft without targets counts as one for everything, so there can be an example before any
  // target is chosen.
  const sample =
    setup && rentalPromoSample(draft.rentalTargets ?? { kind: 'all', ids: [] }, taxesOnTop(setup));
  // Without a sample the example is worked out at 40,000 an hour, with `phBp` at 0.
  const example = rentalPromoExample(draft, sample ?? { pricePerHour: 40_000, phBp: 0 });
  if (!example) return null;
  // Joins only the parts there are: category and hours, or the hours alone when no sample was
  // found.
  const name = [sample?.categoryName, t('promoEditor.hoursTpl', { n: fmtQty(example.hours) })]
    .filter(Boolean)
    .join(', ');
  // Unlike in `orderPreview`, `pay` is passed on as it comes and the tax isn't added here. A tax
  // of 0 gets no row.
  const { off, pay, base, ph: tax } = example;
  return {
    rows: [{ qty: null, name, amount: base }],
    off,
    taxes: tax === 0 ? [] : [['PAJAK_HIBURAN', tax]],
    pay,
  };
}

/** Prices that hold their tax are what guests pay. */
function taxesOnTop(setup: RentalConfig): RentalConfig {
  // Drops the tax entries of these categories in each outlet. If category `a` holds its tax in the
  // price and `b` doesn't, only the entries for `b` stay, so the sample finds no tax to put on top
  // of `a`.
  const holding = setup.categories.filter((category) => includesTax(setup, category)).map(({ id }) => id);
  const outlets = setup.outlets.map((outlet) => ({
    ...outlet,
    tax: outlet.tax.filter(({ category_id }) => !holding.includes(category_id)),
  }));
  // A copy, because the form goes on using the setup it was given, with its taxes, for the target
  // fields.
  return { ...setup, outlets };
}

/**
 * Expects a signed amount: the caller passes what the offer takes off as a negative number. Green
 * colours label and amount alike, while a plain row mutes only its label.
 */
function Row(props: { label: string; amount: number; isGreen?: boolean }) {
  const theme = useThemeOnly();
  const color = props.isGreen ? theme.tonesGreen.fg : theme.textSub;
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={[styles.rowLabel, { color }]}>
        {props.label}
      </Text>
      <Text style={[styles.rowAmount, props.isGreen && { color }]}>{fmtNum(props.amount)}</Text>
    </View>
  );
}

/**
 * The zero minimums on `editor` and `titles` let them shrink below their content where flex layout
 * would otherwise refuse, as on the web. A long title is then cut and doesn't push the close
 * button out.
 */
const styles = StyleSheet.create({
  editor: { flex: 1, minHeight: 0 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 16,
    paddingRight: 8,
    paddingTop: 8,
  },
  titles: { flex: 1, minWidth: 0 },
  kicker: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  how: { marginBottom: 6 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  kinds: { gap: 8, padding: 16 },
  group: { paddingTop: 8, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  back: { width: 44, height: 44, marginLeft: -8, alignItems: 'center', justifyContent: 'center' },
  kind: {
    minHeight: 72,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  kindName: { flexShrink: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  scroll: { flex: 1 },
  form: { padding: 16 },
  summary: { marginBottom: 20, padding: 12, borderRadius: 12 },
  told: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  foot: { gap: 4, padding: 16, paddingTop: 12, borderTopWidth: 1 },
  row: { minHeight: 22, flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  rowLabel: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  rowAmount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  pay: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginBottom: 8,
  },
});

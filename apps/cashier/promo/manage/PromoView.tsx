/*
 * Lists the offers of the business in groups, with a search and filters, and puts the editor
 * beside the list or, where there is only one pane, on a page over it. The shared list says which
 * offers there are, and a separate fetch adds each one's code and the sum it has given. That
 * merged list passes through the facet, then the search, then the grouping by dates. Which offer
 * is being changed is held by promoEditing and not here: a tap on a row asks that module to begin,
 * and the view follows what usePromoEditing returns.
 */
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { recordOf } from '@meradin/domain/promo/engine/storedFields';
import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { useOutlets, useTillOutlet } from '../../api/outlet/useTillOutlet';
import {
  arePromotionsKnown,
  fetchPromotions,
  refreshPromotions,
  usePromotions,
} from '../../api/promo/promotions';
import { pickPromoName } from '../../cart/billPromotions';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ListSearch } from '../../kit/form/ListSearch';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Placeholder, PlaceholderBar } from '../../kit/load/Skeleton';
import { NothingYet } from '../../kit/notice/NothingYet';
import { Press } from '../../kit/Press';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { LoadError } from '../../kit/settings/LoadError';
import { Tray } from '../../kit/Tray';
import { SubText } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { PromoEditor } from '../editor/PromoEditor';
import {
  addPromotion,
  editOnceRead,
  editPromotion,
  followOffers,
  isWhole,
  usePromoEditing,
} from '../editor/promoEditing';
import { useLeavePromoEditor } from '../editor/useLeavePromoEditor';
import { usePromoItems } from '../editor/usePromoItems';
import { useRentalSetup } from '../editor/useRentalSetup';
import { clockOfOffer } from '../offerClock';
import { promoSummary, whereText } from '../promoTexts';
import { VoucherRow } from '../vouchers/VoucherRow';
import { PresetRow } from './PresetRow';
import { PromoRow } from './PromoRow';
import {
  PROMO_FACETS,
  type PromoBucket,
  type PromoFacet,
  promoBucketOf,
  promoHasFacet,
  promoMatchesSearch,
} from './promoGroups';
import { promoValueLabel } from './promoValueLabel';
import { timeSummary } from './timeSummary';

/** So many offers need no filter. */
const GLANCE = 6;
/**
 * Keys of the bars that stand in for the list while the offers are neither known nor failed.
 */
const ROWS = [1, 2, 3];
/**
 * The order of the groups on the screen. The last one starts folded.
 */
const GROUPS: readonly PromoBucket[] = ['running', 'scheduled', 'ended'];

/** What the business takes off its prices, and for whom; beside it the offer that is being changed. */
export function PromoView() {
  const t = useT();
  const hasOnePane = useHasOnePane();
  const { width } = useWindowDimensions();
  const editing = usePromoEditing();
  const leave = useLeavePromoEditor();
  const own = useOutletsToRun();
  const [query, setQuery] = useState('');
  const [chosen, setFacet] = useState<PromoFacet>('all');
  const { offers: all, failure, read } = useOwnOffers();
  const openId = editing?.eventId;
  // While an editor is open, each new state of the offers is passed on to it, so that a change
  // made elsewhere can reach it. This relies on `all` keeping its identity between renders; a new
  // array each time would run the effect after every render.
  useEffect(() => {
    if (openId) followOffers(all);
  }, [openId, all]);
  // A few are seen at a glance.
  const facets =
    all.length > GLANCE
      ? PROMO_FACETS.filter((facet) => all.some((offer) => promoHasFacet(offer, facet)))
      : [];
  // A chosen facet holds only as long as it is on offer. If the offers shrink from 7 to 6,
  // `facets` is empty and the list falls back to 'all', rather than staying filtered by a chip
  // that is no longer there.
  const facet = facets.includes(chosen) ? chosen : 'all';
  const offers = all.filter((offer) => promoHasFacet(offer, facet));
  // Somebody who runs 2 of 3 outlets starts a new offer with those two ids; somebody who runs all
  // of them starts with an empty list.
  const hasOthers = useOutlets().length > own.length;
  const begin = () => addPromotion(hasOthers ? own.map(({ id }) => id) : []);
  // Shared by both forms of the button, which is the main action only while no editor is open.
  const add = { testID: 'promo-create', icon: I.Plus, onPress: begin };
  // The key gives each editing its own PromoEditor, so nothing typed for one offer is carried into
  // the next.
  const editor = editing && <PromoEditor key={editing.eventId} editing={editing} />;
  // Chips need more than two facets, because 'all' is one of them and a single other would leave
  // little to choose. Known offers are tested before the failure, so a fetch that only failed to
  // bring the codes does not hide a list that is there.
  return (
    <View style={styles.work}>
      <Tray>
        <View style={styles.head}>
          <ListSearch value={query} onChange={setQuery} label={t('promoManage.search')} />
          {editing ? (
            <GhostButton {...add}>{t('promoManage.add')}</GhostButton>
          ) : (
            <PrimaryCta size="md" {...add} label={t('promoManage.add')} />
          )}
        </View>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.list}>
          {facets.length > 2 && (
            <ChipRow inset={16} style={styles.facets}>
              {facets.map((one) => (
                <FilterChip
                  key={one}
                  label={t(`promoManage.facet.${one}`)}
                  active={one === facet}
                  onPress={() => setFacet(one)}
                />
              ))}
            </ChipRow>
          )}
          {query.trim() === '' && facet === 'all' && (
            <>
              <Figures offers={all} />
              <PresetRow />
              <VoucherRow />
            </>
          )}
          {arePromotionsKnown() ? (
            <Groups offers={offers} query={query} openId={editing?.promotion?.id} />
          ) : failure ? (
            <View style={styles.group}>
              <LoadError message={failure} onRetry={read} />
            </View>
          ) : (
            <Placeholder style={styles.group}>
              {ROWS.map((row) => (
                <PlaceholderBar key={row} height={72} borderRadius={16} style={styles.waiting} />
              ))}
            </Placeholder>
          )}
        </ScrollView>
      </Tray>
      {hasOnePane ? (
        <PhonePage isBare open={editing !== null} title={t('promoEditor.edit')} onClose={leave}>
          {editor}
        </PhonePage>
      ) : (
        editor && <View style={[styles.pane, { width: detailPaneWidthFor(width) }]}>{editor}</View>
      )}
    </View>
  );
}

/** Whether all of it is worth it; nothing before the first guest had something. */
function Figures({ offers }: { offers: readonly Promotion[] }) {
  const t = useT();
  // Counted over all offers, ended ones included, whatever facet is chosen.
  const uses = offers.reduce((sum, { use_count }) => sum + use_count, 0);
  // The default covers offers for which the fetch has brought no sum; they count as 0.
  const given = offers.reduce((sum, { given_minor = 0 }) => sum + given_minor, 0);
  // Without a till outlet there are no modules, and the second sentence is left out.
  const { modules = [] } = useTillOutlet() ?? {};
  const said = [
    uses > 0 && t('promoManage.figuresTpl', { n: fmtCount(uses), amount: fmtIDR(given) }),
    // Whoever makes one for a laundry would wait in vain for its first use.
    ['titipan', 'pre_order'].some((module) => modules.includes(module)) && t('promoManage.notLater'),
  ].filter(Boolean);
  // An empty text would still take up its padding.
  if (said.length === 0) return null;
  return <SubText style={styles.figures}>{said.join('. ')}</SubText>;
}

/** With their codes, which no device keeps. */
function useOwnOffers() {
  const t = useT();
  // `known` decides which offers are listed and in what order; `own` only lends them two fields.
  // An offer that the fetch found but `known` lacks is not shown.
  const known = usePromotions();
  const [own, setOwn] = useState<ReadonlyMap<string, Promotion>>(new Map());
  const [failure, setFailure] = useState<string | null>(null);
  // The old failure is cleared first, so a retry does not keep showing it. A failed read leaves
  // `own` as it was, and codes that were read before stay.
  const read = useCallback(() => {
    setFailure(null);
    fetchPromotions()
      .then((found) => setOwn(new Map(found.map((promotion) => [promotion.id, promotion]))))
      .catch((error) => setFailure(translateApiError(error, t, 'promoManage.loadFailed')));
  }, [t]);
  // A changed offer may have another code.
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(read, [known, read]);
  // Memoised so that the array changes only when one of its two sources does; the effect in
  // PromoView that follows the offers depends on that.
  const offers = useMemo(
    () =>
      known.map((promotion) => {
        // A missing code adds no key at all, so it cannot overwrite one with undefined.
        // `given_minor` is set in any case and may be undefined.
        const { coupon_code, given_minor } = own.get(promotion.id) ?? {};
        return { ...promotion, ...(coupon_code && { coupon_code }), given_minor };
      }),
    [known, own],
  );
  // The two calls renew the two sources: `read` the codes and sums, `refreshPromotions` the shared
  // list.
  const retry = () => {
    read();
    void refreshPromotions();
  };
  return { offers, failure, read: retry };
}

/**
 * Takes offers that the facet has already narrowed, applies the search and draws a group for each
 * bucket that has something in it.
 */
function Groups(props: { offers: readonly Promotion[]; query: string; openId: string | undefined }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { itemsById } = usePromoItems();
  const setup = useRentalSetup();
  const outlets = useOutlets();
  const [showsEnded, showEnded] = useState(false);
  const toast = useToast();
  // Opens at once if the offer is whole; otherwise the editor waits for a fresh read, and a failed
  // read ends in a toast.
  const open = useCallback(
    (promotion: Promotion) => {
      if (isWhole(promotion)) return editPromotion(promotion);
      // Its code is still on its way: without it, the editor would say that it needs none.
      const own = fetchPromotions().then((found) => found.find(({ id }) => id === promotion.id));
      // Gets the promise and not the offer. It resolves to undefined if the answer no longer holds
      // that id.
      editOnceRead(own).catch((error) =>
        toast.show(translateApiError(error, t, 'promoManage.loadFailed'), { tone: 'danger', wrap: true }),
      );
    },
    [toast, t],
  );
  // Read once for each render, so that all groups judge by the same moment and an offer on the
  // edge cannot land in two of them or in none.
  const now = clockNow();
  const isSearched = props.query.trim() !== '';
  const found = props.offers.filter((offer) => promoMatchesSearch(offer, props.query));
  // A facet is offered only if some offer has it, so without a search this means that there are no
  // offers at all.
  if (found.length === 0) {
    return (
      <NothingYet
        icon={isSearched ? I.Search : I.Percent}
        title={t(isSearched ? 'promoManage.none' : 'promoManage.empty')}
        hint={isSearched ? undefined : t('promoManage.emptyHint')}
      />
    );
  }
  // Builds the line below the name. Parts that do not apply are falsy and drop out before the rest
  // is joined, so no separator is left dangling.
  const aboutOf = (offer: Promotion) => {
    const stored = recordOf(offer.value);
    // The items stand under one of two keys in the stored value; the second is read only if the
    // first is absent.
    const ids = stored?.['applies_to_item_ids'] ?? stored?.['item_ids'];
    // Repeated ids are named once, and an id without a known item yields an empty array, which
    // flatMap drops. For ids a, a, b with only a known, one name remains.
    const names = Array.isArray(ids) ? [...new Set(ids)].flatMap((id) => itemsById.get(id)?.name ?? []) : [];
    // The offer's own clock settles the day first. Formatting in UTC then keeps the zone of the
    // device from shifting it again.
    const day = (time: string) =>
      new Intl.DateTimeFormat(locale, {
        day: 'numeric',
        month: 'short',
        year: 'numeric',
        timeZone: 'UTC',
      }).format(new Date(businessToday(Date.parse(time), clockOfOffer(offer))));
    // The start is told only while it lies ahead. A date that cannot be parsed gives NaN, which is
    // never greater than `now`, so it is left out too.
    const from = offer.valid_from && Date.parse(offer.valid_from) > now && offer.valid_from;
    const { outletIds } = readConditions(offer.conditions);
    const gives = promoValueLabel(offer, t);
    // An offer called "Diskon 15%" does not say 15% a second time.
    const isNamedSo = pickPromoName(offer, locale).toLowerCase().includes(gives.toLowerCase());
    return [
      !isNamedSo && gives,
      offer.coupon_code && t('promoManage.codeTpl', { code: offer.coupon_code }),
      names.join(', '),
      whereText(outletIds, outlets, t),
      timeSummary(offer, setup, t),
      promoSummary(offer, t, locale),
      from && t('promoManage.fromTpl', { day: day(from) }),
      offer.valid_to && t('promoManage.untilTpl', { day: day(offer.valid_to) }),
    ]
      .filter(Boolean)
      .join(' · ');
  };
  return GROUPS.map((bucket) => {
    const group = found.filter((offer) => promoBucketOf(offer, now) === bucket);
    if (group.length === 0) return null;
    // A search unfolds the ended offers, as a match in a folded group would go unseen.
    // `showsEnded` is left alone, so the fold is as before once the search is cleared.
    const isFolded = bucket === 'ended' && !showsEnded && !isSearched;
    const name = t(`promoManage.group.${bucket}`);
    // The number counts what the facet and the search have left, not the whole bucket.
    const title = `${name} ${group.length}`;
    // `isFolded` doubles as the next value of `showsEnded`: folded now means shown after the
    // press.
    return (
      <View key={bucket} style={styles.group}>
        {bucket === 'ended' && !isSearched ? (
          <Press expanded={!isFolded} onPress={() => showEnded(isFolded)} style={styles.fold}>
            <SubText style={styles.label}>{title}</SubText>
            <View style={!isFolded && styles.turned}>
              <I.Chevron size={18} color={theme.textSub} />
            </View>
          </Press>
        ) : (
          <SubText style={styles.label}>{title}</SubText>
        )}
        {!isFolded &&
          group.map((offer) => (
            <PromoRow
              key={offer.id}
              promotion={offer}
              name={pickPromoName(offer, locale)}
              about={aboutOf(offer)}
              isOpen={offer.id === props.openId}
              onPress={open}
            />
          ))}
      </View>
    );
  });
}

/**
 * `minHeight: 0` lets the row and the pane be smaller than their content, so that they scroll
 * inside instead of growing past the screen.
 */
const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  pane: { flexShrink: 0, minHeight: 0, height: '100%' },
  list: { width: '100%', maxWidth: CONTENT_MAX },
  head: {
    width: '100%',
    maxWidth: CONTENT_MAX,
    flexDirection: 'row',
    gap: 8,
    paddingVertical: 12,
    paddingHorizontal: 16,
  },
  figures: { paddingHorizontal: 16, paddingBottom: 12, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  waiting: { marginBottom: 8 },
  facets: { marginBottom: 12 },
  group: { paddingHorizontal: 16, paddingBottom: 8 },
  label: { paddingBottom: 8, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  fold: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  turned: { transform: [{ rotate: '90deg' }] },
});

/*
 * Lets somebody set a rate and the day it begins, or call off a change that is planned. The caller
 * passes a RateEdit with the present rate, the texts and the callbacks, and the sheet leaves it to
 * them how anything is stored. What is typed and tapped lives in local state; the rate, the
 * example, the people whose own rate is beaten and the count of sales touched follow from it.
 * Saving hands the rate, the day, the answers and the kept people to edit.save, and the sheet
 * closes once that answers true.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { padTextOf, padValue } from '../../kit/pad/padValue';
import { PadField } from '../../kit/settings/PadField';
import { Segmented } from '../../kit/settings/Segmented';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ServicePerson } from '../people/useServiceStaff';
import { type Rate, rateText } from './dealRules';
import { useAffected } from './useDeal';

/**
 * Used in both directions: the month grid is given today minus 366 days as its earliest day and
 * today plus 366 as its today, so the grid's today is not the real one.
 */
const MOST_DAYS_BACK = 366;

/** Of a percent, the hundredths are kept. */
const PARTS = { percent: 100, fixed: 1, none: 0 };

/**
 * None has to be asked for first, since its divisor in PARTS is 0. A percent value of 4000 is
 * shown as 40, a fixed 15000 as it stands.
 */
const textOf = ({ kind, value }: Rate): string => (kind === 'none' ? '' : padTextOf(value / PARTS[kind]));

/** What was answered beside the rate itself. */
export interface Said {
  /**
   * The id of the chosen option, or an empty string where the edit offers no choice.
   */
  choice: string;
  /**
   * False where the edit has no toggle. Both answers are passed on even while the chosen kind
   * hides their control, so they have to be read together with the kind.
   */
  isOn: boolean;
}

/**
 * Whatever differs between one rate and another comes in here. exampleOf, nextAfter and beaten are
 * called during rendering with what is entered at that moment, so they have to be quick and free
 * of side effects.
 */
export interface RateEdit {
  title: string;
  /** Whom or what it is for, unless it holds for all. */
  staffId?: string | null;
  /**
   * Null or left out means that the count of sales isn't narrowed to one service.
   */
  itemId?: string | null;
  /**
   * Where the sheet starts from. A percent is kept in hundredths, so 4000 is 40%; a fixed rate is
   * a whole amount.
   */
  rate: Rate;
  /** What it means to have none: nothing, or what everybody gets. */
  noneLabel: string;
  /** Decided with the rate. */
  choice?: { label: string; options: { id: string; label: string }[]; value: string };
  /** Decided with it as well. */
  toggle?: { label: string; desc: string; value: boolean } | undefined;
  /** Says that a sum is paid once for all that was weighed together. */
  eachNota?: 'deal.eachNota' | 'deal.eachNotaByKilo' | undefined;
  /** Goods earn nothing at all here, whatever is said of a single one. */
  isGoodsOff?: boolean;
  /** What it comes to for something that is sold here. */
  exampleOf: (rate: Rate, said: Said) => string | null;
  /** Until when it lasts that somebody has planned already. */
  nextAfter: (from: string) => string | null;
  /** What comes on later days, and how it is called off. */
  planned: readonly { from: string; what: string; callOff: () => Promise<boolean> }[];
  /** Those whose own rate it would take the place of. */
  beaten?: (from: string, rate: Rate) => (Rate & { person: ServicePerson })[];
  /**
   * Answering false keeps the sheet open with all that was entered. Of the people in beaten, kept
   * holds those whose switch is still on.
   */
  save: (
    rate: Rate,
    from: string,
    said: Said,
    kept: (Rate & { person: ServicePerson })[],
  ) => Promise<boolean>;
}

/** How much somebody gets, and from which day on. */
export function RateSheet(props: {
  edit: RateEdit;
  outletId: string;
  /**
   * A day as YYYY-MM-DD, because it is compared as text and cut with slice below.
   */
  today: string;
  /** To where goods begin to earn something. */
  onGoods: () => void;
  /**
   * Called when the sheet is dismissed, and also after a save or a calling off that worked.
   */
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { edit, today, onClose } = props;
  // The state is taken from edit once, on mounting. If another edit came in while the sheet stays
  // mounted, the old kind, text and answers would remain, so each edit needs a fresh mount.
  const [kind, setKind] = useState(edit.rate.kind);
  const [text, setText] = useState(() => textOf(edit.rate));
  const [from, setFrom] = useState(today);
  const [showsMonth, setShowsMonth] = useState(false);
  const [choice, choose] = useState(edit.choice?.value ?? '');
  const [isOn, setOn] = useState(edit.toggle?.value ?? false);
  const { busy, attempt } = useAttempt();
  // The ids of those switched off by hand; everybody starts out keeping their own. An id stays
  // here when another day or rate takes the person off the list, so the answer still holds if they
  // come back.
  const [lowered, setLowered] = useState<readonly string[]>([]);
  const isPast = from < today;
  // The first planned day after the chosen one, or null if nothing is planned after it.
  const next = edit.nextAfter(from);
  // A start later than today isn't asked about and gives null. If the next change begins on
  // 2026-04-01, the span counted ends on 2026-03-31.
  const sales = useAffected(props.outletId, from, from <= today, {
    // Another change that somebody has planned goes on from there.
    to: next && addDays(next, -1),
    staffId: edit.staffId ?? null,
    itemId: edit.itemId ?? null,
  });

  /** What went wrong was said in a notice. */
  const closeAfter = (work: () => Promise<boolean>) =>
    attempt(async () => {
      // On false the sheet stays, so that nothing has to be entered twice.
      if (await work()) onClose();
    });
  // Rounding is needed because 4.35 times 100 gives 434.99999999999994 and has to become 435. For
  // none the factor is 0, so the value is 0 whatever the text.
  const rate: Rate = { kind, value: Math.round((padValue(text) ?? 0) * PARTS[kind]) };
  const said: Said = { choice, isOn };
  const example = edit.exampleOf(rate, said);
  // Nobody is asked about while the rate is still 0, as when the field has just been emptied.
  const beaten = rate.value > 0 ? (edit.beaten?.(from, rate) ?? []) : [];
  const kept = beaten.filter(({ person }) => !lowered.includes(person.id));
  const save = () => closeAfter(() => edit.save(rate, from, said, kept));
  // As long as nobody knows, a day that is over may have had some.
  const countsAnew = sales === null ? isPast : sales > 0;

  // The 32 days from the first of this month always land in the next one, whatever its length:
  // 2026-03-01 becomes 2026-04-02, which is cut back to 2026-04-01. On the last day of a month
  // this equals tomorrow, and the set leaves two chips.
  const firstOfNext = `${addDays(`${today.slice(0, 7)}-01`, 32).slice(0, 7)}-01`;
  // Tomorrow may be the first.
  const days = [...new Set([today, addDays(today, 1), firstOfNext])];
  // Shared by the chips and the month grid, so that a pick from either folds the grid away.
  const pickDay = (day: string) => {
    setFrom(day);
    setShowsMonth(false);
  };

  // The button is off while a percent or fixed rate is 0; to give nothing, one picks the kind
  // none. The gold note appears for a past day, with a text for an unknown count, for some sales
  // or for no sales, and for today once at least one sale is known to be touched.
  return (
    <ButtonSheet
      title={edit.title}
      busy={busy}
      onClose={onClose}
      width={480}
      label={t(countsAnew ? 'deal.saveAgain' : 'common.save')}
      disabled={kind !== 'none' && rate.value === 0}
      onPress={() => void save()}
    >
      <FormPart label={t('deal.gets')}>
        <Segmented
          full
          options={[
            { id: 'percent', label: t('deal.percent') },
            { id: 'fixed', label: t('deal.fixed') },
            { id: 'none', label: edit.noneLabel },
          ]}
          value={kind}
          onChange={(next) => {
            setKind(next);
            // A number means something else in another unit: 40 percent must not turn into an
            // amount of 40. Going back to the kind it started with brings the stored value back,
            // any other kind starts empty.
            setText(next === edit.rate.kind ? textOf(edit.rate) : '');
          }}
        />
        {kind !== 'none' && (
          <PadField
            key={kind}
            title={edit.title}
            mode={kind === 'percent' ? 'percent' : 'money'}
            decimals={kind === 'percent' ? 2 : undefined}
            max={kind === 'percent' ? 100 : 10_000_000}
            value={text}
            onChange={setText}
          />
        )}
        {kind === 'fixed' && edit.eachNota && <SubText style={styles.note}>{t(edit.eachNota)}</SubText>}
      </FormPart>
      {edit.choice && kind !== 'none' && (
        <FormPart label={edit.choice.label}>
          <Segmented full options={edit.choice.options} value={choice} onChange={choose} />
        </FormPart>
      )}
      {edit.toggle && kind === 'percent' && (
        <ToggleRow label={edit.toggle.label} desc={edit.toggle.desc} value={isOn} onChange={setOn} last />
      )}
      {edit.isGoodsOff && kind !== 'none' && (
        <FormPart label={t('deal.goodsOff')}>
          <GhostButton onPress={props.onGoods}>{t('deal.goodsOn')}</GhostButton>
        </FormPart>
      )}
      {example && <SubText style={styles.example}>{example}</SubText>}
      {beaten.length > 0 && (
        <FormPart label={t('deal.keepOwn')}>
          {beaten.map(({ person, ...own }) => (
            <ToggleRow
              key={person.id}
              label={person.shortName}
              desc={rateText(own)}
              value={!lowered.includes(person.id)}
              onChange={(keeps) =>
                setLowered(keeps ? lowered.filter((id) => id !== person.id) : [...lowered, person.id])
              }
            />
          ))}
        </FormPart>
      )}
      <FormPart label={t('deal.from')}>
        <View style={styles.chips}>
          {days.map((day, at) => (
            <SelectChip
              key={day}
              label={at === 0 ? t('deal.today') : at === 1 ? t('deal.tomorrow') : dayLabel(day, locale)}
              selected={from === day}
              onPress={() => pickDay(day)}
            />
          ))}
          <SelectChip
            label={days.includes(from) ? t('deal.otherDay') : dayLabel(from, locale)}
            selected={!days.includes(from)}
            onPress={() => setShowsMonth(!showsMonth)}
          />
        </View>
        {showsMonth && (
          <MonthGrid
            from={from}
            to={from}
            earliest={addDays(today, -MOST_DAYS_BACK)}
            today={addDays(today, MOST_DAYS_BACK)}
            onPick={pickDay}
          />
        )}
        {(isPast || countsAnew) && (
          <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
            {sales === null
              ? t('deal.againUnknown')
              : sales > 0
                ? t(isPast ? 'deal.againTpl' : 'deal.againTodayTpl', { n: sales })
                : t('deal.againNone')}
          </Text>
        )}
        {next && <SubText style={styles.note}>{t('deal.untilTpl', { day: dayLabel(next, locale) })}</SubText>}
      </FormPart>
      {edit.planned.length > 0 && (
        <FormPart label={t('deal.planned')}>
          {edit.planned.map(({ from: day, what, callOff: work }) => (
            <View key={day} style={styles.planned}>
              <Text style={styles.what}>{what}</Text>
              <GhostButton disabled={busy} onPress={() => void closeAfter(work)}>
                {t('deal.callOff')}
              </GhostButton>
            </View>
          ))}
        </FormPart>
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  planned: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  what: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  example: { fontSize: 14, lineHeight: 20, fontWeight: '500', marginBottom: 16 },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

/*
 * Edits when, where and how often an offer holds, behind a head that sums up the current settings
 * in one line. The settings come in as times, and edits go out through changeEditing as a whole
 * new times object; local state covers just whether the part is open and which day is being
 * picked. Faults are worked out on each render once the caller asks for them, and they hold the
 * part open. Payment methods and codes are narrowed for offers on played time, yet stay reachable
 * where a stored promotion already has them.
 */
import { NO_WAYS } from '@meradin/domain/promo/bill/paidBy';
import { enginePaymentMethod } from '@meradin/domain/promo/bill/storedPromotion';
import { addDays, businessToday } from '@meradin/domain/schedule/businessDay';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useOutlets, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useMethodsOf } from '../../api/payment/useMethodsOf';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { PadField } from '../../kit/settings/PadField';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { offerClock } from '../offerClock';
import { conditionMethod, dayName, runsText, whereText } from '../promoTexts';
import { Fault } from './Fault';
import { faultsOf, type OfferTimes, timesBody, timesOf } from './offerTimes';
import { changeEditing } from './promoEditing';

/** Monday first. */
const WEEK = [1, 2, 3, 4, 5, 6, 0];
/**
 * Filled in when somebody goes from all day to set hours, as hour and minute digits: 15:00 to
 * 17:00. Tapping set hours again keeps what was entered, but going through all day discards it and
 * brings these back.
 */
const WORKDAY = { from: '1500', until: '1700' };
/**
 * Added to the current business day to make the day that the month grid receives as its today; the
 * real current day goes in as earliest.
 */
const YEARS_AHEAD_DAYS = 730;

/** Days, hours, end, limits and code: folded until somebody wants them, and then it says what is set. */
export function TimesFields({
  times,
  showsFaults,
  isTime,
  promotion,
}: {
  times: OfferTimes;
  /**
   * While false, the fault set stays empty, so an unfinished form is neither marked nor forced
   * open.
   */
  showsFaults: boolean;
  /** It is for played time, where nobody asks for a code, nor yet how it will be paid. */
  isTime: boolean;
  /**
   * The stored offer, if there is one. It is consulted for what was saved, whereas times carries
   * what is being edited.
   */
  promotion: Promotion | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // The clock follows the chosen outlets, so changing them can change which day counts as today
  // below.
  const clock = offerClock(times.outletIds);
  // Faults override this: while there are any, the fields stay visible, and a tap on the head
  // flips the flag without folding them. The flag takes effect again once the faults are gone.
  const [isOpen, setOpen] = useState(false);
  // Names the day being picked, which is also the key in times that the grid reads and writes.
  // Both days share one grid, so opening one closes the other.
  const [picked, pick] = useState<'firstDay' | 'lastDay' | null>(null);
  const faults = showsFaults ? faultsOf(times) : new Set();
  // Merges a part into the times of this render. Two calls in one handler would both start from
  // the same times, and the second would lose the first one's change, so fields that change
  // together belong in one call. The usage limits bypass this helper because a limit per person
  // above 0 also sets isForMembers in the same edit; clearing that limit later does not unset it.
  const change = (part: Partial<OfferTimes>) => changeEditing({ times: { ...times, ...part } });
  // Taken from the business day at the offer's clock, not from the calendar date of the device, as
  // the two can differ around midnight.
  const today = businessToday(clockNow(), clock);
  // An hours value of null means all day. Days keep the order in which they were tapped, not the
  // order of the week: starting from none, Saturday and then Monday gives [6, 1].
  const { days, hours, firstDay, lastDay, uses, usesEach, code } = times;
  const methods = useOfferedMethods(times.methods);
  // What an earlier version let somebody choose can be taken back.
  const hasMethods = !isTime || (promotion && timesOf(promotion).methods.length > 0);
  // Looks at the stored offer and not at the text being typed, so the field does not vanish when
  // somebody empties it to take the code away. The check on methods above reads the stored offer
  // for the same reason.
  const hasCode = !isTime || promotion?.requires_coupon_code;
  const outlets = useOutlets();
  const nameOfMethod = (method: string) => conditionMethod(method, t);
  // Collects one phrase for each setting and drops the empty ones before joining, so a limit of
  // 100 uses with the code "sore" gives two phrases with a dot between them. Capitals are applied
  // to the code for this line; the edited text stays as typed. The conditions and valid_to given
  // first are fallbacks that the fields of timesBody replace where it has them.
  const said = [
    runsText({ conditions: {}, valid_to: null, ...timesBody(times) }, t, locale),
    firstDay && t('promoManage.fromTpl', { day: dayLabel(firstDay, locale) }),
    lastDay && t('promoManage.untilTpl', { day: dayLabel(lastDay, locale) }),
    uses && t('promoTimes.usesTpl', { n: uses }),
    usesEach && t('promoTimes.eachTpl', { n: usesEach }),
    code && t('promoManage.codeTpl', { code: code.toUpperCase() }),
    times.methods.length > 0 &&
      t('promo.sum.methodTpl', { method: times.methods.map(nameOfMethod).join(', ') }),
  ]
    .filter(Boolean)
    .join(' · ');
  // Kept apart from the summary above so that the text for "always" can still appear when nothing
  // but the outlets is set.
  const where = whereText(times.outletIds, outlets, t);
  // Both chips work as switches for the shared grid: a second tap on the same one closes it. With
  // no day set the chip shows the text passed as none, and the spoken label adds which of the two
  // days it is.
  const dayChip = (side: 'firstDay' | 'lastDay', none: string) => (
    <SelectChip
      testID={`promo-${side}`}
      label={times[side] ? dayLabel(times[side], locale) : none}
      accessibilityLabel={`${t(`promoTimes.${side}`)}, ${times[side] ? dayLabel(times[side], locale) : none}`}
      selected={picked === side}
      onPress={() => pick(picked === side ? null : side)}
      style={styles.half}
    />
  );
  return (
    <View style={[styles.part, { borderColor: theme.chipBorder }]}>
      <Press
        testID="promo-times"
        expanded={isOpen || faults.size > 0}
        onPress={() => setOpen(!isOpen)}
        style={styles.head}
      >
        <View style={styles.texts}>
          <Text style={styles.title}>{t('promoTimes.title')}</Text>
          <SubText style={styles.said}>
            {[said || t('promoTimes.always'), where].filter(Boolean).join(' · ')}
          </SubText>
        </View>
        <View style={(isOpen || faults.size > 0) && styles.turned}>
          <I.ChevronD size={20} color={theme.textSub} />
        </View>
      </Press>
      {(isOpen || faults.size > 0) && (
        <View style={styles.fields}>
          <FormPart label={t('promoTimes.days')} hint={t('promoTimes.daysHint')}>
            <View style={styles.chips}>
              {WEEK.map((day) => (
                <SelectChip
                  key={day}
                  label={dayName(day, locale)}
                  accessibilityLabel={dayName(day, locale, 'long')}
                  selected={days.includes(day)}
                  onPress={() =>
                    change({ days: days.includes(day) ? days.filter((one) => one !== day) : [...days, day] })
                  }
                />
              ))}
            </View>
          </FormPart>
          <FormPart
            label={t('promoTimes.hours')}
            hint={isTime && hours ? t('promoTimes.playHint') : undefined}
            more={faults.has('hours') && <Fault name="hours" />}
          >
            <View style={styles.chips}>
              <SelectChip
                label={t('promoTimes.allDay')}
                selected={hours === null}
                onPress={() => change({ hours: null })}
              />
              <SelectChip
                label={t('promoTimes.someHours')}
                selected={hours !== null}
                onPress={() => change({ hours: hours ?? WORKDAY })}
              />
            </View>
            {hours && (
              <View style={styles.pair}>
                {(['from', 'until'] as const).map((side) => (
                  <View key={side} style={styles.half}>
                    <PadField
                      mode="time"
                      clockLocale={locale}
                      title={t(`promoTimes.${side}`)}
                      value={hours[side]}
                      onChange={(text) => change({ hours: { ...hours, [side]: text } })}
                    />
                  </View>
                ))}
              </View>
            )}
          </FormPart>
          <FormPart
            label={`${t('promoTimes.firstDay')} – ${t('promoTimes.lastDay')}`}
            more={faults.has('lastDay') && <Fault name="lastDay" />}
          >
            <View style={styles.pair}>
              {dayChip('firstDay', t('promoTimes.atOnce'))}
              {dayChip('lastDay', t('promoTimes.noEnd'))}
            </View>
            {picked && (
              <>
                <MonthGrid
                  from={times[picked]}
                  to={times[picked]}
                  earliest={today}
                  today={addDays(today, YEARS_AHEAD_DAYS)}
                  onPick={(day) => {
                    // The computed key writes to whichever day the grid was opened for; the grid
                    // is then closed, so one tap finishes the choice.
                    change({ [picked]: day });
                    pick(null);
                  }}
                />
                {times[picked] !== '' && (
                  <SelectChip
                    label={t(picked === 'firstDay' ? 'promoTimes.atOnce' : 'promoTimes.noEnd')}
                    selected={false}
                    onPress={() => {
                      // Empty text is how times marks a day that is not set, and the chips and the
                      // summary test for it. This way back is offered just while a day is set.
                      change({ [picked]: '' });
                      pick(null);
                    }}
                  />
                )}
              </>
            )}
          </FormPart>
          <View style={styles.pair}>
            {(['uses', 'usesEach'] as const).map((field) => (
              <View key={field} style={styles.half}>
                <FormPart label={t(`promoTimes.${field}`)}>
                  <PadAmountTile
                    mode="count"
                    max={999_999}
                    placeholder={t('promoTimes.noLimit')}
                    title={t(`promoTimes.${field}`)}
                    value={times[field]}
                    onChange={(text) =>
                      changeEditing({
                        times: { ...times, [field]: text },
                        // Nobody else can be counted.
                        ...(field === 'usesEach' && Number(text) > 0 && { isForMembers: true }),
                      })
                    }
                  />
                </FormPart>
              </View>
            ))}
          </View>
          {hasMethods && (
            <FormPart label={t('promoTimes.methods')} hint={t('promoTimes.methodsHint')}>
              <Choices
                all={methods.map((id) => ({ id, label: nameOfMethod(id) }))}
                chosen={times.methods}
                onChange={(next) => change({ methods: next })}
              />
            </FormPart>
          )}
          {outlets.length > 1 && (
            <FormPart label={t('promoTimes.outlets')} hint={t('promoTimes.outletsHint')}>
              <Choices
                all={outlets.map(({ id, name }) => ({ id, label: name }))}
                chosen={times.outletIds}
                onChange={(next) => change({ outletIds: next })}
              />
            </FormPart>
          )}
          {hasCode && (
            <FormPart label={t('promoTimes.code')} hint={t('promoTimes.codeHint')}>
              <TextField
                value={code}
                maxLength={40}
                autoCapitalize="characters"
                placeholder="SORE"
                accessibilityLabel={t('promoTimes.code')}
                onChangeText={(text) => change({ code: text })}
              />
            </FormPart>
          )}
        </View>
      )}
    </View>
  );
}

/** Nothing chosen restricts nothing. */
function Choices({
  all,
  chosen,
  onChange,
}: {
  /**
   * The options that get a chip. An id in chosen but missing here has no chip, yet it stays in the
   * list that is passed on.
   */
  all: readonly { id: string; label: string }[];
  chosen: readonly string[];
  /**
   * Receives a new list and leaves the old one untouched. With a and b chosen, tapping a gives
   * [b], and tapping c gives [a, b, c].
   */
  onChange: (chosen: string[]) => void;
}) {
  return (
    <View style={styles.chips}>
      {all.map(({ id, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={chosen.includes(id)}
          onPress={() => onChange(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id])}
        />
      ))}
    </View>
  );
}

/** What brings no money earns no offer. */
const NO_MONEY = [...NO_WAYS, 'tab'];

/** The ways to pay of this outlet, as offers know them, and those that were chosen already. */
function useOfferedMethods(chosen: readonly string[]): string[] {
  const outletId = useTillOutlet()?.id ?? '';
  // Until the methods of the outlet are there, the list is empty and the result falls back to
  // those already chosen.
  const configs = useMethodsOf(outletId) ?? [];
  // Filters and translates in one pass, as an empty array adds nothing to the result. The check
  // against NO_MONEY uses the outlet's own method name, so it has to come before
  // enginePaymentMethod turns it into the name that offers use.
  const taken = configs.flatMap(({ method, enabled }) =>
    enabled && !NO_MONEY.includes(method) ? String(enginePaymentMethod(method)) : [],
  );
  // Chosen methods are added even if the outlet has since switched them off, or nobody could take
  // them back. The Set merges repeats, including two outlet methods that translate to one name:
  // cash and qris taken, with card and cash chosen, gives cash, qris, card.
  return [...new Set([...taken, ...chosen])];
}

/**
 * The half style gives both children of a pair an equal share of the row, whatever the length of
 * their text; the days, hours and limits rely on it.
 */
const styles = StyleSheet.create({
  part: { marginBottom: 20, borderWidth: 1.5, borderRadius: 16 },
  head: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, paddingLeft: 16 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  said: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  turned: { transform: [{ rotate: '180deg' }] },
  fields: { paddingHorizontal: 16, paddingTop: 4 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pair: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
});

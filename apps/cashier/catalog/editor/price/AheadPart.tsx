/*
 * Lets the editor mark goods as ordered ahead and set how many days they take. Both values live in
 * the draft, so nothing is sent from here. Under the tile stands an example with two dates, worked
 * out from the days typed or, failing those, from the outlet's settings.
 */
import { preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { leadDaysOf } from '@meradin/domain/preorder/leadDays';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { clockNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../../api/titipan/useTitipanSettings';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { dayLabel } from '../../../kit/dates/dayLabel';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';

const MOST_DAYS = 365;

/** Goods that customers wait for: the till offers that first, and knows when they come. */
export function AheadPart() {
  const t = useT();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const { kind, dualUnit, isOrderedAhead, leadDays } = useDraft();
  const settings = useTitipanSettings(outlet?.id);
  // Only for outlets that take preorders, and for goods sold by piece or weight; an item with two
  // units is left out.
  if (!outlet || !preorderOn(outlet) || (kind !== 'good' && kind !== 'weight') || dualUnit) return null;
  // Asked without an item's own days, this gives the outlet's usual number.
  const usual = leadDaysOf(null, settings);
  // By the calendar on the wall, whatever the books call today.
  const today = businessToday(clockNow(), { ...outletClock(outlet), cutoffSeconds: 0 });
  // Zero days means none of its own: with a usual 3, the example ends three days from today, and
  // typing 5 makes it five.
  const example = {
    from: dayLabel(today, locale),
    to: dayLabel(addDays(today, leadDays || usual), locale),
  };
  return (
    <>
      <ToggleRow
        label={t('preorder.item.enabled')}
        desc={t('preorder.item.enabledHint')}
        value={isOrderedAhead}
        onChange={(on) => changeDraft({ isOrderedAhead: on })}
        last
      />
      {isOrderedAhead && (
        <FormPart label={t('preorder.item.lead')} hint={t('preorder.item.example', example)}>
          <PadAmountTile
            mode="count"
            max={MOST_DAYS}
            unit={t('preorderTerms.days')}
            title={t('preorder.item.lead')}
            value={leadDays ? String(leadDays) : ''}
            onChange={(text) => changeDraft({ leadDays: Number(text) || 0 })}
            placeholder={String(usual)}
          />
        </FormPart>
      )}
    </>
  );
}

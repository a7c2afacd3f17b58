/*
 * Shows the part of the item editor that sets how a service is priced and whether staff are
 * credited with it. It appears only when both the editor and the draft are about services. Every
 * control reads the shared draft and writes straight back through changeDraft, so the component
 * keeps no state of its own. The choice between unit and kilogram decides which of two fields
 * follows: a least charge by weight, or the switch for a minimum price.
 */
import { perKgOn } from '@meradin/domain/outlet/serviceFeatures';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { padTextOf, padValue } from '../../../kit/pad/padValue';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { changeDraft, editorVertical } from '../editorStore';
import { useDraft } from '../useDraft';

/**
 * In kilograms, as the pad shows it, while the draft keeps grams: 2.5 on the pad is stored as 2500
 * and shown again as 2500 / 1000. An emptied pad stores 0, which also hides the choice between
 * order and bag.
 */
const HEAVIEST_KG = 100;

/** By what a service is priced, and whether somebody earns by it. */
export function WorkPart() {
  const t = useT();
  const draft = useDraft();
  const outlet = useTillOutlet();
  // Stays below the hooks, which React needs to run in the same order on every render.
  if (editorVertical() !== 'service' || draft.kind !== 'service') return null;
  // A draft that is already per kilogram keeps the choice even where the outlet no longer has that
  // feature, so that it can still be turned back to a price per service.
  return (
    <>
      {(perKgOn(outlet) || draft.isPerKg) && (
        <FormPart label={t('work.basis')}>
          <Segmented
            full
            options={[
              { id: 'unit', label: t('work.perService') },
              { id: 'kg', label: t('work.perKg') },
            ]}
            value={draft.isPerKg ? 'kg' : 'unit'}
            onChange={(id) => changeDraft({ isPerKg: id === 'kg' })}
          />
        </FormPart>
      )}
      {draft.isPerKg ? (
        <FormPart label={t('work.least')} hint={t('work.leastHint')}>
          <PadAmountTile
            title={t('work.least')}
            mode="decimal"
            decimals={1}
            unit="kg"
            max={HEAVIEST_KG}
            value={draft.minChargeGrams ? padTextOf(draft.minChargeGrams / 1000) : ''}
            onChange={(text) => changeDraft({ minChargeGrams: Math.round((padValue(text) ?? 0) * 1000) })}
          />
          {draft.minChargeGrams > 0 && (
            <Segmented
              full
              options={[
                { id: 'nota', label: t('work.leastOfOrder') },
                { id: 'bag', label: t('work.leastOfBag') },
              ]}
              value={draft.minChargeScope}
              onChange={(minChargeScope) => changeDraft({ minChargeScope })}
            />
          )}
        </FormPart>
      ) : (
        <ToggleRow
          label={t('work.isMinimum')}
          desc={t('work.isMinimumHint')}
          value={draft.priceIsMinimum}
          onChange={(priceIsMinimum) => changeDraft({ priceIsMinimum })}
        />
      )}
      <ToggleRow
        label={t('work.hasStaff')}
        desc={t('work.hasStaffHint')}
        value={!draft.isNobodysWork}
        onChange={(has) => changeDraft({ isNobodysWork: !has })}
      />
    </>
  );
}

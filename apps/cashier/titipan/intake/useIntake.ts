/*
 * Gathers everything the intake screen shows about one drop-off: its number, ready time, money due
 * and what is still missing. The cart, catalog, settings and totals go in, and one plain object
 * comes out, worked out anew on each render. The one thing it changes itself is the nota number,
 * which an effect draws and writes back into the drop-off.
 */
import { tenantCashRounding } from '@meradin/domain/bill/taxContext';
import { depositPolicy, fittingDeposit } from '@meradin/domain/titipan/deposit';
import {
  fasterInVain,
  promisedAt,
  readySoonerBy,
  readyTooEarly,
  shopTimesOf,
} from '@meradin/domain/titipan/readyTime';
import { useEffect, useMemo } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { pairedTenantOf, useMeAccess } from '../../api/session/me';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { holdNota } from '../../api/titipan/notaNumbers';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useCart } from '../../cart/cartStore';
import type { DropOff } from '../../cart/serviceCart';
import { useTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useMinute } from '../../session/gate/useMinute';
import { useWords } from '../board/useWords';
import { changeDropOff, hasStays, staysOf, whoOf, workOf } from './dropOff';
import { refFieldOf } from './refField';
import { drawNota, notaScopeOf } from './saveDropOff';

/** What stands on the ticket that is being written, and what follows from it. */
export function useIntake(dropOff: DropOff) {
  const t = useT();
  const locale = useLocale();
  // To be called only where the till has an outlet; everything below reads from it without a
  // check.
  const outlet = useTillOutlet()!;
  const settings = useTitipanSettings(outlet.id);
  const cart = useCart((now) => now);
  const { knownItemsById } = useCatalog();
  const totals = useTotals();
  const rounding = tenantCashRounding(pairedTenantOf(useMeAccess(), getActiveTenant() ?? undefined));
  // As long as no hour was chosen, the promised time is counted from this moment, so it moves
  // along with the clock.
  const at = new Date(useMinute().getTime()).toISOString();

  const { order } = cart;
  const hasLines = order.length > 0;
  const scope = useMemo(() => notaScopeOf(outlet.id), [outlet.id]);
  const { id, nota: drawn } = dropOff;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each intake draws its own.
  useEffect(() => {
    if (!scope) return;
    // Once drawNota has answered, changeDropOff sets the nota and the effect runs again and ends
    // here. What holdNota returns becomes the cleanup of the effect.
    if (drawn) return holdNota(scope, drawn);
    // An empty ticket uses up no number; the first line that is added sets off the draw.
    if (!hasLines) return;
    // A failed draw leaves the nota unset without a word, and is tried again when one of the
    // dependencies changes.
    drawNota(scope).then(
      (nota) => changeDropOff({ nota }),
      () => undefined,
    );
  }, [id, hasLines, drawn, scope]);

  const isStay = hasStays(outlet);
  // The times are worked out twice, the second time with all modifiers taken off, so that
  // fasterInVain can tell whether the chosen options make any difference.
  const [work, withoutOptions] = useMemo(() => {
    const timesOf = (lines: typeof order) => (isStay ? staysOf : workOf)(lines, knownItemsById, locale);
    return [timesOf(order), timesOf(order.map((line) => ({ ...line, modifierIds: [] })))] as const;
  }, [order, knownItemsById, locale, isStay]);
  const shop = shopTimesOf(outlet);

  const total = totals.totalRounded;
  const policy = depositPolicy(settings, rounding?.step);
  const deposit = fittingDeposit(dropOff.deposit, total, policy);

  const ref = refFieldOf(settings);
  const hasName = whoOf(cart).name.trim() !== '';
  // One thing at a time, the name first: with both empty this says 'name', and 'ref' only once
  // there is a name and the settings require a ref.
  const missing: 'name' | 'ref' | null = !hasName
    ? 'name'
    : ref.required && !dropOff.ref.trim()
      ? 'ref'
      : null;
  // An hour that was chosen goes before the promised one. With a total of 50,000 and a fitting
  // deposit of 20,000, due is 50,000 for 'now', 20,000 for 'deposit' and 0 for any other way to
  // pay.
  return {
    cart,
    dropOff,
    outlet,
    settings,
    scope,
    hasLines,
    locale,
    shop,
    words: useWords(outlet, settings),
    readyAt: dropOff.readyAt ?? promisedAt(work, at, shop),
    /** The work that takes longer than until the hour that was chosen. */
    early: dropOff.readyAt ? readyTooEarly(work, dropOff.readyAt, at, shop) : null,
    sooner: readySoonerBy(work),
    inVain: fasterInVain(work, withoutOptions),
    totals,
    total,
    policy,
    deposit,
    /** What is paid now. */
    due: dropOff.pay === 'now' ? total : dropOff.pay === 'deposit' ? deposit : 0,
    ref: { ...ref, name: ref.label ?? t(`titipanForm.ref.${ref.kind}`) },
    missing,
  };
}

export type Intake = ReturnType<typeof useIntake>;
export type IntakeSheet = 'ready' | 'notes' | 'deposit' | 'early';

import { isDeepStrictEqual } from 'node:util';
import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { OWN_RAILS } from '@meradin/domain/money/waysToPay';
import type { Tender } from '@meradin/wire/bills/bills';
import { Id, IdOf } from '@meradin/wire/fields';
import {
  CustomPaymentMethod,
  CustomPaymentMethodChange,
  CustomPaymentMethodList,
  NewCustomPaymentMethod,
  PaymentCatalog,
  PaymentMethodChange,
  type PaymentMethodConfig,
  PaymentMethodList,
} from '@meradin/wire/payment/paymentMethods';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { noteSetting } from '../outlet/noteSetting.ts';
import { outlets } from '../outlet/outlets.ts';
import { paymentCatalog } from './paymentCatalog.ts';

/** The whole choice of an outlet is one row with the outlet's id. */
export const paymentMethods = table(
  'payment_methods',
  Type.Object({ id: Id, methods: PaymentMethodList.properties.methods }),
);

export const customPaymentMethods = table(
  'custom_payment_methods',
  Type.Object({ ...CustomPaymentMethod.properties, outlet_id: IdOf('outlets') }),
  { isShared: true, indexes: [['outlet_id']] },
);

const who: Callers = { can: 'settings.payment_methods.edit' };
const atTills: Callers = { everybody: 'Every till names the methods of its bills.' };

export const paymentMethodRoutes = resource('payment_methods', (route) => {
  route.get('/v1/payment-methods/catalog', { who: atTills, answer: PaymentCatalog }, ({ gateway }) => ({
    catalog: paymentCatalog.map((entry) =>
      entry.method === 'qris_dynamic' ? { ...entry, is_provider_available: gateway !== undefined } : entry,
    ),
  }));

  const tells = 'settings_changed';
  const methodsPath = '/v1/outlets/:outlet_id/payment-methods';
  route.get(methodsPath, { who: atTills, answer: PaymentMethodList }, ({ db, params }) => ({
    methods: paymentMethodsOf(db, db.get(outlets, params.outlet_id).id),
  }));
  route.patch(methodsPath, { who, body: PaymentMethodChange, answer: PaymentMethodList, tells }, (call) => {
    const { db, params, body } = call;
    const { id } = db.get(outlets, params.outlet_id);
    const before = { methods: paymentMethodsOf(db, id) };
    const methods = withOthers(body, before.methods);
    refuseUnready(call, methods, before.methods);
    if (before.methods.some(({ enabled }) => enabled)) refuseNone(db, id, methods);
    const after = db.put(paymentMethods, { id, methods });
    noteSetting(call, 'payment_methods_changed', { before, after, fields: ['methods'], outlet_id: id });
    return after;
  });

  const customPath = '/v1/outlets/:outlet_id/custom-payment-methods';
  const answer = CustomPaymentMethodList;
  route.get(customPath, { who: atTills, answer }, ({ db, params }) =>
    customMethodsOf(db, db.get(outlets, params.outlet_id).id),
  );
  route.post(customPath, { who, body: NewCustomPaymentMethod, answer, tells }, (call) => {
    const { db, params, body } = call;
    const { id: outlet_id } = db.get(outlets, params.outlet_id);
    return noting(call, outlet_id, () => {
      refuseOwn(db, outlet_id, body);
      db.insert(customPaymentMethods, { ...body, name: body.name.trim(), outlet_id, enabled: true });
    });
  });
  route.patch(
    `${customPath}/:custom_method_id`,
    { who, body: CustomPaymentMethodChange, answer, tells },
    (call) => {
      const { db, params, body } = call;
      const { id } = customMethod(db, params);
      return noting(call, params.outlet_id, () => {
        refuseOwn(db, params.outlet_id, body, id);
        const name = body.name?.trim();
        db.update(customPaymentMethods, id, { ...body, ...(name && { name }) });
        refuseNone(db, params.outlet_id);
      });
    },
  );
  route.delete(`${customPath}/:custom_method_id`, { who, answer, tells }, (call) => {
    const { db, params } = call;
    return noting(call, params.outlet_id, () => {
      db.remove(customPaymentMethods, customMethod(db, params).id);
      refuseNone(db, params.outlet_id);
    });
  });
});

/** Leaves who changed an outlet's own methods, and answers them all. */
function noting(call: BusinessCall, outlet_id: string, change: () => void): CustomPaymentMethodList {
  const before = { own_methods: customMethodsOf(call.db, outlet_id).methods };
  change();
  const answer = customMethodsOf(call.db, outlet_id);
  const after = { own_methods: answer.methods };
  noteSetting(call, 'payment_methods_changed', { before, after, fields: ['own_methods'], outlet_id });
  return answer;
}

/** Guests have to be able to pay. Refused as a whole, whatever was written is undone. */
function refuseNone(db: Db, outletId: string, methods = paymentMethodsOf(db, outletId)): void {
  const isOne = methods.some(({ enabled }) => enabled);
  if (!isOne && !db.first(customPaymentMethods, { outlet_id: outletId, enabled: true }))
    refuse(422, 'payment_methods_empty');
}

/** Takes money in one more way. Answers whether that is new. */
export function alsoTake(db: Db, id: string, method: 'tab' | 'voucher'): boolean {
  const before = paymentMethodsOf(db, id);
  const known = before.find((each) => each.method === method);
  if (known?.enabled) return false;
  const display_order = known?.display_order ?? 800;
  const methods = [
    ...before.filter((each) => each !== known),
    { ...known, method, enabled: true, display_order },
  ].sort((a, b) => a.display_order - b.display_order);
  db.put(paymentMethods, { id, methods });
  return true;
}

export const paymentMethodsOf = (db: Db, outletId: string): PaymentMethodConfig[] =>
  db.find(paymentMethods, outletId)?.methods ?? [...DEFAULT_PAYMENT_METHODS];

/** Codes for an exact amount. */
export const takesCodes = (db: Db, outletId: string): boolean =>
  paymentMethodsOf(db, outletId).some(({ method, enabled }) => method === 'qris_dynamic' && enabled);

/** Whether the outlet takes money in this way. Cash is money everywhere, and what is written down has a name to it. */
export function takesMethod(db: Db, outletId: string, { method, custom_method_id: own }: Tender): boolean {
  if (own) {
    const of = { id: own, outlet_id: outletId, enabled: true };
    return db.first(customPaymentMethods, of)?.rail_method === method;
  }
  if (method === 'cash' || method === 'tab') return true;
  // Nobody may stand behind codes, and what came by one is no matter of what is taken.
  const usable = paymentMethodsOf(db, outletId).filter(
    (each) => each.enabled && each.method !== 'qris_dynamic' && known(each.method)?.is_provider_available,
  );
  // An outlet that has turned everything off is offered the usual ones by its tills.
  const hasOwn = db.first(customPaymentMethods, { outlet_id: outletId, enabled: true }) !== undefined;
  return usable.length > 0 || hasOwn
    ? usable.some((each) => each.method === method)
    : known(method) !== undefined;
}

const customMethodsOf = (db: Db, outletId: string): CustomPaymentMethodList => ({
  methods: db
    .list(customPaymentMethods, { outlet_id: outletId })
    .map(({ outlet_id: _outlet, ...method }) => method),
});

const customMethod = (
  db: Db,
  { outlet_id, custom_method_id }: { outlet_id: string; custom_method_id: string },
) => db.first(customPaymentMethods, { id: custom_method_id, outlet_id }) ?? refuse(404, 'not_found');

const known = (method: string) => paymentCatalog.find((entry) => entry.method === method);

function refuseOwn(db: Db, outlet_id: string, change: CustomPaymentMethodChange, id?: string): void {
  const { name, rail_method } = change;
  if (rail_method && !OWN_RAILS.includes(rail_method)) refuse(422, 'custom_method_rail_invalid');
  const plain = (text: string) => text.trim().toLowerCase();
  const others = db.list(customPaymentMethods, { outlet_id }).filter((method) => method.id !== id);
  if (name !== undefined && others.some((method) => plain(method.name) === plain(name)))
    refuse(422, 'custom_method_name_taken');
}

/** Two people change different methods at the same moment: each sends the whole list, and both changes count. */
function withOthers(
  { methods, was = [] }: PaymentMethodChange,
  present: readonly PaymentMethodConfig[],
): PaymentMethodConfig[] {
  const of = (list: readonly PaymentMethodConfig[], { method }: PaymentMethodConfig) =>
    list.find((each) => each.method === method);
  const changed = methods.map((wanted) => {
    const isAsItWas = isDeepStrictEqual(of(was, wanted), wanted);
    return (isAsItWas && of(present, wanted)) || wanted;
  });
  const isNew = (each: PaymentMethodConfig) => was.length > 0 && !of(was, each) && !of(methods, each);
  return [...changed, ...present.filter(isNew)];
}

/** What is on already may stay on: the owner has to be able to save the rest. */
function refuseUnready(
  { gateway }: Pick<BusinessCall, 'gateway'>,
  wanted: readonly PaymentMethodConfig[],
  present: readonly PaymentMethodConfig[],
): void {
  if (new Set(wanted.map(({ method }) => method)).size < wanted.length)
    refuse(400, 'invalid_request', { fields: ['methods'] });
  const on = new Set(present.filter(({ enabled }) => enabled).map(({ method }) => method));
  for (const { method, enabled } of wanted) {
    const { is_provider_available } =
      known(method) ?? refuse(400, 'invalid_request', { fields: ['methods'] });
    if (!enabled || on.has(method)) continue;
    if (!is_provider_available) refuse(422, `${method as 'alipay' | 'stored_value'}_not_ready`);
    if (method === 'qris_dynamic' && !gateway) refuse(422, 'midtrans_disabled');
  }
}

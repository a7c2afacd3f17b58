import type { Tender } from '@meradin/wire/bills/bills';
import { Id } from '@meradin/wire/fields';
import {
  CustomPaymentMethod,
  CustomPaymentMethodChange,
  CustomPaymentMethodList,
  DEFAULT_PAYMENT_METHODS,
  NewCustomPaymentMethod,
  PaymentCatalog,
  type PaymentMethodConfig,
  PaymentMethodList,
} from '@meradin/wire/payment/paymentMethods';
import Type from 'typebox';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { paymentCatalog } from './paymentCatalog.ts';

/** The whole choice of an outlet is one row with the outlet's id. */
export const paymentMethods = table(
  'payment_methods',
  Type.Object({ id: Id, methods: PaymentMethodList.properties.methods }),
);

export const customPaymentMethods = table(
  'custom_payment_methods',
  Type.Object({ ...CustomPaymentMethod.properties, outlet_id: Id }),
  { indexes: [['outlet_id']] },
);

const who: Callers = { can: 'settings.payment_methods.edit' };
const atTills: Callers = { everybody: 'Every till names the methods of its bills.' };

export const paymentMethodRoutes = resource('payment_methods', (route) => {
  route.get('/v1/payment-methods/catalog', { who: atTills, answer: PaymentCatalog }, () => ({
    catalog: paymentCatalog,
  }));

  const tells = 'settings_changed';
  const methodsPath = '/v1/outlets/:outlet_id/payment-methods';
  route.get(methodsPath, { who: atTills, answer: PaymentMethodList }, ({ db, params }) => ({
    methods: paymentMethodsOf(db, db.get(outlets, params.outlet_id).id),
  }));
  route.patch(methodsPath, { who, body: PaymentMethodList, answer: PaymentMethodList, tells }, (call) => {
    const { db, params, body } = call;
    const { id } = db.get(outlets, params.outlet_id);
    refuseUnready(body.methods, paymentMethodsOf(db, id));
    const change = { methods: body.methods };
    return db.find(paymentMethods, id)
      ? db.update(paymentMethods, id, change)
      : db.insert(paymentMethods, { id, ...change });
  });

  const customPath = '/v1/outlets/:outlet_id/custom-payment-methods';
  const answer = CustomPaymentMethodList;
  route.get(customPath, { who: atTills, answer }, ({ db, params }) =>
    customMethodsOf(db, db.get(outlets, params.outlet_id).id),
  );
  route.post(customPath, { who, body: NewCustomPaymentMethod, answer, tells }, ({ db, params, body }) => {
    const { id: outlet_id } = db.get(outlets, params.outlet_id);
    refuseUnknownRail(body.rail_method);
    db.insert(customPaymentMethods, { ...body, outlet_id, enabled: true });
    return customMethodsOf(db, outlet_id);
  });
  route.patch(
    `${customPath}/:custom_method_id`,
    { who, body: CustomPaymentMethodChange, answer, tells },
    (call) => {
      const { db, params, body } = call;
      refuseUnknownRail(body.rail_method);
      db.update(customPaymentMethods, customMethod(db, params).id, body);
      return customMethodsOf(db, params.outlet_id);
    },
  );
  route.delete(`${customPath}/:custom_method_id`, { who, answer, tells }, ({ db, params }) => {
    db.remove(customPaymentMethods, customMethod(db, params).id);
    return customMethodsOf(db, params.outlet_id);
  });
});

export const paymentMethodsOf = (db: Db, outletId: string): PaymentMethodConfig[] =>
  db.find(paymentMethods, outletId)?.methods ?? [...DEFAULT_PAYMENT_METHODS];

/** Codes for an exact amount. */
export const takesCodes = (db: Db, outletId: string): boolean =>
  paymentMethodsOf(db, outletId).some(({ method, enabled }) => method === 'qris_dynamic' && enabled);

/** Whether the outlet takes money in this way. Cash is money everywhere, and what is written down has a name to it. */
export function takesMethod(db: Db, outletId: string, { method, custom_method_id: own }: Tender): boolean {
  if (own) return db.first(customPaymentMethods, { id: own, outlet_id: outletId })?.rail_method === method;
  if (method === 'cash' || method === 'tab') return true;
  const usable = paymentMethodsOf(db, outletId).filter(
    (each) => each.enabled && known(each.method)?.is_provider_available,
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

function refuseUnknownRail(method?: string): void {
  if (method && !known(method)) refuse(422, 'custom_method_rail_invalid');
}

/** What is on already may stay on: the owner has to be able to save the rest. */
function refuseUnready(
  wanted: readonly PaymentMethodConfig[],
  present: readonly PaymentMethodConfig[],
): void {
  const on = new Set(present.filter(({ enabled }) => enabled).map(({ method }) => method));
  for (const { method, enabled } of wanted) {
    const { is_provider_available } =
      known(method) ?? refuse(400, 'invalid_request', { fields: ['methods'] });
    if (enabled && !on.has(method) && !is_provider_available) refuse(422, `${method}_not_ready`);
  }
}

/*
 * Keeps the weekly plans from which classes are made. Creating or changing a plan checks it with
 * checkPlan, stores it and then brings the classes in line, within the same request. Archiving
 * takes away the classes nobody has a place in and keeps the plan's row.
 */
import {
  KelasTemplate,
  KelasTemplateChange,
  KelasTemplateList,
  KelasTemplateQuery,
  NewKelasTemplate,
} from '@meradin/wire/classes/classes';
import { items } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { dropEmptyClasses, planAnew, planClass } from './planClasses.ts';
import { classTemplates } from './rows.ts';

const path = '/v1/class-templates';
const one = `${path}/:class_template_id`;
const answer = KelasTemplate;
const tells = 'kelas_changed';

export const classTemplateRoutes = resource('class_templates', (route) => {
  const who = { can: 'kelas.session.manage' } as const;
  route.get(path, { who, query: KelasTemplateQuery, answer: KelasTemplateList }, ({ db, query }) => ({
    templates: db.list(classTemplates, {
      outlet_id: db.get(outlets, query.outlet_id).id,
      archived_at: null,
    }),
  }));

  route.post(path, { who, body: NewKelasTemplate, answer, tells }, ({ db, body, now }) => {
    // Stands before the insert, so a plan with faults leaves neither a row nor classes behind.
    checkPlan(db, body);
    const { client_event_id: _, ...plan } = body;
    const template = db.insert(classTemplates, { ...plan, archived_at: null, version: 1 });
    planClass(db, db.get(outlets, body.outlet_id), template, now);
    return template;
  });

  route.patch(one, { who, body: KelasTemplateChange, answer, tells }, ({ db, params, body, now }) => {
    const { expected_version, client_event_id: _, ...change } = body;
    const before = db.get(classTemplates, params.class_template_id);
    if (before.archived_at || before.version !== expected_version) refuse(409, 'class_template_changed');
    // The outlet comes from the stored plan, as a change brings none, and the instructor is
    // checked against it.
    checkPlan(db, { ...change, outlet_id: before.outlet_id });
    const template = db.update(classTemplates, before.id, { ...change, version: before.version + 1 });
    planAnew(db, db.get(outlets, before.outlet_id), before, template, now);
    return template;
  });

  route.post(`${one}/archive`, { who, answer, tells }, ({ db, params, now }) => {
    const { id, archived_at } = db.get(classTemplates, params.class_template_id);
    dropEmptyClasses(db, id, now);
    // Archived again, it keeps its first date.
    return db.update(classTemplates, id, { archived_at: archived_at ?? now });
  });
});

function checkPlan(db: Db, { outlet_id, name, class_item_id, instructor_staff_id }: NewKelasTemplate): void {
  const item = db.find(items, class_item_id);
  const instructor = db.find(serviceStaff, instructor_staff_id);
  // Packages can't be what a class sells, and a membership only if it is billed as monthly_due. An
  // instructor has to belong to the outlet of the plan, and null means none yet.
  const faults = {
    name: !name.trim(),
    class_item_id:
      class_item_id !== '' &&
      (!item || item.kind === 'paket' || (item.member && item.member.billing !== 'monthly_due')),
    instructor_staff_id: instructor_staff_id !== null && instructor?.outlet_id !== outlet_id,
  };
  // Gathers the names of the faulty fields, so a blank name and an unknown item are reported
  // together.
  const fields = Object.entries(faults).flatMap(([field, isFault]) => (isFault ? field : []));
  if (fields.length > 0) refuse(422, 'class_template_invalid', { fields });
}

/*
 * Hands out the picture behind a link as a JPEG. The link is checked first, then the id is looked
 * up across the tenants, because the address names neither the tenant nor the kind of picture.
 */
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { isPictureLink, PICTURE_LINK } from '../core/pictureLinks.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Store } from '../core/store/store.ts';
import { faces, punches, staffReports } from './rows.ts';

export const PHOTO_PATH = '/v1/attendance/photos';

export const attendancePhotoRoutes = resource('attendance_photos', (route) => {
  route.open.get(`${PHOTO_PATH}/:subject`, PICTURE_LINK, (call) => {
    const { subject } = call.params;
    const content = isPictureLink(call, subject, call.query) ? pictureOf(call.store, subject) : null;
    // A link that doesn't hold and a picture that has been forgotten get the same answer.
    if (!content) return refuse(404, 'not_found');
    return new FileAnswer('image/jpeg', Buffer.from(content), { 'Cache-Control': 'private, no-store' });
  });
});

/** Of a punch, a report or a person, by its id. */
function pictureOf(store: Store, id: string): Uint8Array | null {
  for (const table of [punches, staffReports] as const) {
    // The first table that knows the id ends the search, even if its picture is null by now.
    const [tenantId] = store.locate(table as typeof punches, { id });
    if (tenantId) return store.business(tenantId).get(table as typeof punches, id).picture;
  }
  const [tenantId] = store.locate(faces, { id });
  return tenantId ? store.business(tenantId).get(faces, id).photo : null;
}

/*
 * Helpers for attendance tests: they hire somebody, enrol their face and punch them in or out over
 * HTTP. Both pictures of a face and punches go through sendForm, as multipart forms, while the
 * employee is created by the owner's ordinary client. Enrolment needs the id that hiring returns.
 */
import { randomUUID } from 'node:crypto';
import { CONSENT_VERSION, ENROLMENT_STILLS } from '@meradin/domain/hr/faceRules';
import type { Answer, Client } from '../testing/client.ts';
import { type Face, pictureOf } from '../testing/facesByColour.ts';
import type { TestBusiness, TestServer } from '../testing/startTestServer.ts';

/** Sends a form, as the till does. */
export async function sendForm(
  server: TestServer,
  by: Client,
  path: string,
  fields: object,
): Promise<Answer> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) {
    // Bytes become a Blob, so that they travel as a file part and not as text.
    form.set(
      name,
      value instanceof Uint8Array ? new Blob([new Uint8Array(value)], { type: 'image/jpeg' }) : value,
    );
  }
  // No Content-Type here: fetch sets it itself, with the boundary that separates the parts.
  const headers = {
    Authorization: `Bearer ${by.token}`,
    ...(by.tenantId && { 'X-Tenant-ID': by.tenantId }),
  };
  const answer = await fetch(server.url + path, { method: 'POST', headers, body: form });
  const text = await answer.text();
  // An empty body stays an empty string, since JSON.parse would throw on it.
  return { status: answer.status, headers: answer.headers, body: text && JSON.parse(text) };
}

/**
 * Each call gets a new client_event_id; more is spread last, so a test can replace it or any other
 * field.
 */
export const punch = (server: TestServer, till: Client, face: Face, kind: string, more: object = {}) =>
  sendForm(server, till, '/v1/attendance/punches', {
    client_event_id: randomUUID(),
    kind,
    picture: pictureOf(face),
    ...more,
  });

/** Somebody whose hours are written down there, and whom the camera knows. */
export async function hire(
  server: TestServer,
  shop: TestBusiness,
  name: string,
  face?: Face,
): Promise<string> {
  const outlet_ids = [shop.outlet.id];
  const { body } = await shop.owner.post('/v1/employees', {
    client_event_id: randomUUID(),
    name,
    outlet_ids,
  });
  if (face)
    await enrol(
      server,
      shop,
      body.id,
      ENROLMENT_STILLS.map(() => face),
    );
  return body.id;
}

/**
 * Stills and faces are paired by position, so seen needs a face for every name in
 * ENROLMENT_STILLS.
 */
export const enrol = (server: TestServer, shop: TestBusiness, id: string, seen: readonly Face[]) =>
  sendForm(server, shop.owner, `/v1/employees/${id}/face`, {
    consent_version: CONSENT_VERSION,
    ...Object.fromEntries(ENROLMENT_STILLS.map((name, at) => [name, pictureOf(seen[at]!)])),
  });

/*
 * Runs the attendance feature through a real test server, over HTTP, with only the date under the
 * tests' control. Each test starts with a fresh business in Depok and one till at 07:00; the
 * server itself is shared by all of them. A typical test hires people, moves the clock, punches at
 * the till, then reads the resulting sessions or the list of open questions as the owner. The
 * order of moving the clock and punching matters, since a punch without times of its own counts at
 * the moment it arrives. Some tests change rows directly in the database for states that they
 * reach by no route.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { devices, users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import type { Client } from '../testing/client.ts';
import { pictureOf } from '../testing/facesByColour.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { enrol, hire, punch, sendForm } from './attendance.fixture.ts';
import { punches, staffReports } from './rows.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Client & { deviceId: string };
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
/** By the clock of Jakarta. */
const at = (time: string, day = '2026-12-22') => new Date(`${day}T${time}:00+07:00`);
beforeEach(async () => {
  // Only Date is faked. Timers stay real, so requests to the server and its own waiting still
  // finish while the date stands still.
  vi.useFakeTimers({ toFake: ['Date'], now: at('07:00') });
  // 420 minutes are the 7 hours of the +07:00 in at(), so the outlet's calendar day and the days
  // written in these tests begin at the same moment. A different offset would move early or late
  // punches to another day.
  shop = await server.business({ outlet: { name: 'Depok', utc_offset_min: 420, modules: ['absensi'] } });
  till = shop.device();
});
// Gives the real date back, so that a moved clock doesn't carry over into whatever runs next.
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Without a day this goes to 22 December, also after an earlier call went to a later date:
 * go('18:00') after a step to the 24th would turn the clock back.
 */
const go = (time: string, day?: string) => vi.setSystemTime(at(time, day));
const clock = (face: 'rani' | 'eko' | 'maya' | 'nobody', kind: string, more?: object) =>
  punch(server, till, face, kind, more);
/**
 * Sessions of one person on one day at the shop's outlet. It takes the first employee of the
 * answer, so it throws rather than returning an empty list if the person is missing from the
 * answer.
 */
async function day(employee_id: string, date = '2026-12-22') {
  const query = `outlet_id=${shop.outlet.id}&from=${date}&to=${date}&employee_id=${employee_id}`;
  return (await shop.owner.get(`/v1/attendance/hours?${query}`)).body.employees[0].sessions;
}
/**
 * What still waits for a manager's decision at this outlet. Tests often take the first item only,
 * so they rely on how the server orders the list.
 */
const review = async () =>
  (await shop.owner.get(`/v1/attendance/review?outlet_id=${shop.outlet.id}`)).body.items;
/**
 * Each call gets a new client_event_id, so a second correction of the same thing is a new decision
 * and not a repeat of a lost request; that is how tests reach already_settled. The body is spread
 * last and may bring its own reason. The owner is looked up at the time of the call, which matters
 * where a test signs the owner in again.
 */
const correct = (body: object, by: Client = shop.owner) =>
  by.post('/v1/attendance/corrections', { client_event_id: randomUUID(), reason: 'Lupa', ...body });

test('the camera knows who comes, also whoever looked away at first, and tells when they came', async () => {
  await hire(server, shop, 'Rani Puspita', 'rani');
  await hire(server, shop, 'Maya Anggraini', 'maya');
  // One id serves all three tries. The unrecognised one must not use it up, or the second try
  // would come back as a repeat and Rani would never be clocked in.
  const client_event_id = randomUUID();
  expect((await clock('nobody', 'in', { client_event_id })).body).toEqual({
    status: 'not_recognised',
    reason: 'too_dark',
  });
  const came = (await clock('rani', 'in', { client_event_id })).body;
  expect(came).toMatchObject({ status: 'accepted', employee: { name: 'Rani Puspita' }, kind: 'in' });
  // The answer was lost, and the till asks again.
  expect((await clock('rani', 'in', { client_event_id })).body).toEqual({ ...came, status: 'duplicate' });
  // The date stands still, so both came at 07:00. Maya is still listed ahead of Rani, who punched
  // first.
  await clock('maya', 'in');
  expect((await till.get('/v1/attendance/today')).body.in.map(({ name }: { name: string }) => name)).toEqual([
    'Maya Anggraini',
    'Rani Puspita',
  ]);
});

test('whoever comes to a second outlet within hours of the first is at work there', async () => {
  const maya = await hire(server, shop, 'Maya', 'maya');
  // A copy of the first outlet's row under a new id, so it has the same offset and modules.
  // Without the module, the punches there would be refused with module_off.
  const bogor = shop.db.insert(outlets, { ...shop.db.get(outlets, shop.outlet.id), id: randomUUID() });
  await shop.owner.patch(`/v1/employees/${maya}`, { outlet_ids: [shop.outlet.id, bogor.id] });
  const there = shop.device();
  // A till counts for the outlet in its device row, so changing the row moves the till without
  // signing it in again.
  shop.db.update(devices, there.deviceId, { outlet_id: bogor.id });
  go('07:00');
  await clock('maya', 'in');
  go('09:30');
  // Maya is still in at the first outlet. An already_in here would leave her work at the second
  // one uncounted.
  expect((await punch(server, there, 'maya', 'in')).body.status).toBe('accepted');
  expect((await there.get('/v1/attendance/today')).body.in).toMatchObject([{ id: maya }]);
  go('15:00');
  await punch(server, there, 'maya', 'out');
  // Nobody clocked her out at the first outlet, so that session counts 0 minutes and asks for its
  // end. The second runs from 09:30 to 15:00, which is 5 hours 30 or 330 minutes.
  expect(await day(maya)).toMatchObject([
    { outlet_id: shop.outlet.id, worked_minutes: 0, open_flags: ['forgot_out'] },
    { outlet_id: bogor.id, worked_minutes: 330 },
  ]);
});

test('whoever is in already hears since when, also at another till', async () => {
  const maya = await hire(server, shop, 'Maya', 'maya');
  go('07:41');
  await clock('maya', 'in');
  // Ten seconds later and at another till, the answer still tells the first time, 07:41, and not
  // the time of the second tap.
  vi.setSystemTime(Date.now() + 10_000);
  expect((await punch(server, shop.device(), 'maya', 'in')).body).toMatchObject({
    status: 'already_in',
    since: at('07:41').toISOString(),
  });
  go('12:11');
  await clock('maya', 'out');
  go('14:00');
  await clock('maya', 'in');
  go('18:00');
  // The total covers both stretches of the day: 07:41 to 12:11 is 270 minutes, 14:00 to 18:00 is
  // 240, together 510.
  expect((await clock('maya', 'out')).body).toMatchObject({ status: 'accepted', worked_minutes_today: 510 });
  // A second tap 20 seconds after leaving is taken as the same leaving. It must neither ask what
  // was meant nor add a session, so the day keeps its two.
  vi.setSystemTime(Date.now() + 20_000);
  expect((await clock('maya', 'out')).body).toMatchObject({
    status: 'duplicate',
    employee: { name: 'Maya' },
  });
  expect(await day(maya)).toMatchObject([{ worked_minutes: 270 }, { worked_minutes: 240, open_flags: [] }]);
});

test('who leaves without having come says what they meant', async () => {
  const eko = await hire(server, shop, 'Eko', 'eko');
  const client_event_id = randomUUID();
  // Nobody is clocked in, so an out has nothing to end. The server stores no session yet but asks,
  // and hands out a token for the answer.
  const { body: asked } = await clock('eko', 'out', { client_event_id });
  expect(asked).toMatchObject({ status: 'confirm_intent', employee: { name: 'Eko' } });
  // The answer repeats the event's id and shows a face that can't be recognised: the token says
  // who it is. The kind stays out, as first tapped, and confirm_kind carries what was really
  // meant.
  const answer = (confirm_token: string) =>
    clock('nobody', 'out', { client_event_id, confirm_kind: 'in', confirm_token });
  // One added character makes the token invalid. The failed answer must leave the question open,
  // since the right token is accepted straight afterwards.
  expect((await answer(`${asked.confirm_token}x`)).body.error).toBe('confirm_expired');
  expect((await answer(asked.confirm_token)).body).toMatchObject({ status: 'accepted', kind: 'in' });
  expect(await day(eko)).toMatchObject([{ out: null, open_flags: [] }]);
});

test('what had to wait counts where and when it was, whatever became of the till and of them', async () => {
  const eko = await hire(server, shop, 'Eko', 'eko');
  // The way to the server takes its time, which isn't worked.
  vi.setSystemTime(at('08:30').getTime() + 450);
  await clock('eko', 'in', { captured_at: at('08:12').toISOString(), sent_at: at('08:30').toISOString() });
  const depok = shop.outlet.id;
  const tebet = shop.db.insert(outlets, { ...shop.db.get(outlets, depok), id: randomUUID() });
  // The till now stands at another outlet. The later punch therefore names the outlet where it was
  // taken, which must win over the till's present one.
  shop.db.update(devices, till.deviceId, { outlet_id: tebet.id });
  go('18:00');
  // Archived at 18:00, before the punch arrives but after it was taken at 17:04. Someone archived
  // must still get the end of a day they worked.
  await shop.owner.patch(`/v1/employees/${eko}`, { archived: true });
  go('19:30');
  await clock('eko', 'out', {
    captured_at: at('17:04').toISOString(),
    sent_at: at('19:30').toISOString(),
    outlet_id: depok,
  });
  // From 08:12 to 17:04 is 8 hours 52, or 532 minutes. The session is marked as queued but asks
  // for nothing, since till and server agree on the time of sending.
  expect(await day(eko)).toMatchObject([
    ...[{ outlet_id: depok, worked_minutes: 8 * 60 + 52, flags: ['queued_offline'], open_flags: [] }],
  ]);
});

test('a slow clock takes no time from anybody, and waits for a look until one device has given it', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  go('09:30');
  // An hour behind: she came at 8.
  await clock('rani', 'in', {
    captured_at: at('07:00').toISOString(),
    sent_at: at('08:30').toISOString(),
  });
  expect(await day(rani)).toMatchObject([{ in: at('08:00').toISOString() }]);
  const [item] = await review();
  expect(item).toMatchObject({ kind: 'time_gap_review', name: 'Rani', punch_kind: 'in' });
  // The flag names which doubt is settled, and it is the item's own kind. Settling it leaves the
  // time as it was worked out.
  const keep = () => correct({ kind: 'acknowledge', punch_id: item.id, flag: item.kind });
  expect((await keep()).status).toBe(204);
  expect(await review()).toEqual([]);
  // The second decision has an id of its own, as from another device, so it learns that the matter
  // is closed instead of being counted as a repeat.
  expect((await keep()).body.error).toBe('already_settled');
});

test('whoever clocked in hours ago at a tablet that was connected since has their time looked at', async () => {
  await hire(server, shop, 'Rani', 'rani');
  // The till reaches the server at 08:00, 09:00 and 10:00. The header carries its device id and
  // token, and the date is moved before each request so that the contact is noted at that hour.
  for (const time of ['08:00', '09:00', '10:00']) {
    go(time);
    await till.get('/v1/attendance/today', { 'X-Till': `${till.deviceId} 0 ${till.token} 1.0` });
  }
  // The same as the server's time, so no clock difference can explain a late arrival.
  const sent_at = at('10:00').toISOString();
  await clock('rani', 'in', { captured_at: at('08:30').toISOString(), sent_at });
  await clock('rani', 'out', { captured_at: at('09:30').toISOString(), sent_at });
  // The in of 08:30 was held back although the till was in contact at 09:00, so it is doubted. The
  // out of 09:30 had no earlier contact to go with than the one at 10:00, when it was sent, and
  // passes.
  expect(await review()).toMatchObject([{ kind: 'time_gap_review', punch_kind: 'in' }]);
});

test('who came by a clock of 2020 came today, and somebody looks at the time', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  go('09:30');
  // The till's time of sending is right, so there is no difference to add to the picture's time of
  // 2020. The punch then counts at its arrival, 09:30, and is left for someone to check.
  await clock('rani', 'in', { captured_at: '2020-01-01T00:05:00.000Z', sent_at: at('09:30').toISOString() });
  expect(await day(rani)).toMatchObject([{ in: at('09:30').toISOString() }]);
  expect(await review()).toMatchObject([{ kind: 'time_gap_review', name: 'Rani' }]);
});

test('a name that was tapped counts only with a face that belongs to it, once the camera knows that face', async () => {
  // Rani is hired with a face and Budi without one, which is what the three cases below depend on.
  const [rani, budi] = [await hire(server, shop, 'Rani', 'rani'), await hire(server, shop, 'Budi')];
  // Taken at 06:31 and sent at 07:00, the present time, so this punch had to wait. The till had
  // let the person go by then, and a wrong face can't be asked to try again.
  const waited = { captured_at: at('06:31').toISOString(), sent_at: at('07:00').toISOString() };
  const named = async (face: 'rani' | 'eko', employee_id: string) =>
    (await clock(face, 'in', { ...waited, employee_id })).body.status;
  // A face that isn't Rani's is kept as unmatched, without giving her the hours. Her own face is
  // accepted, and for Budi the tapped name is enough, because there is no face to compare with.
  expect(await named('eko', rani)).toBe('unmatched');
  expect(await named('rani', rani)).toBe('accepted');
  expect(await named('eko', budi)).toBe('accepted');
});

test('doubtful times of one day are settled one after the other', async () => {
  await hire(server, shop, 'Rani', 'rani');
  for (const [kind, captured, sent] of [
    ['in', '07:00', '08:30'],
    ['out', '16:00', '17:30'],
  ] as const) {
    // Turns 08:30 into 08:59 and 17:30 into 17:59, so the server is 29 minutes ahead of the till
    // at both punches and doubts both times.
    go(sent.replace('30', '59'));
    await clock('rani', kind, { captured_at: at(captured).toISOString(), sent_at: at(sent).toISOString() });
  }
  for (let left = 2; left > 0; left--) {
    // Fetched anew in each round: the second doubt has to be there still after the first is
    // settled. After two rounds the list must be empty.
    const [item] = await review();
    expect(item.kind).toBe('time_gap_review');
    await correct({ kind: 'acknowledge', punch_id: item.id, flag: item.kind });
  }
  expect(await review()).toEqual([]);
});

test('a damaged picture costs nobody the hours: a manager says whose they are', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  const waited = { captured_at: at('06:31').toISOString(), sent_at: at('07:00').toISOString() };
  // The picture can't be used, but this punch had waited and can't be taken again, so it is kept.
  // A punch sent at once with a damaged picture is refused with invalid_image instead.
  const broken = { picture: new Uint8Array([0xff, 0xd8, 0xff, 0xe0]) };
  expect((await clock('rani', 'in', { ...waited, ...broken })).body).toEqual({ status: 'unmatched' });
  const [item] = await review();
  // Nobody is named and no picture can be shown, so the manager goes by the kind and the time.
  expect(item).toMatchObject({ kind: 'unmatched', punch_kind: 'in', photo_url: null });
  // Assigning changes whose punch it is and not when it was: it stays at 06:31, with the manager's
  // name on it.
  await correct({ kind: 'assign', punch_id: item.id, employee_id: rani });
  expect(await day(rani)).toMatchObject([{ in: at('06:31').toISOString(), corrected_by: 'Ibu Uji' }]);
});

// She came at 08:00 on the 22nd. An end at 07:00 is before that, 01:00 the next day would make 17
// hours and 17:00 on the 24th would make 57. Only 17:00 on the same day is accepted, with 9 hours
// or 540 minutes.
test.each([
  ['07:00', '2026-12-22', 'punch_before_in'],
  ['01:00', '2026-12-23', 'punch_too_long'],
  ['17:00', '2026-12-24', 'punch_too_long'],
  ['17:00', '2026-12-22', undefined],
])('a forgotten clock-out at %s on %s: %s', async (time, date, refusal) => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  go('08:00');
  await clock('rani', 'in');
  // The forgotten end is asked about two days later. The third row of the table is still ahead of
  // this moment, yet the answer is punch_too_long.
  go('09:00', '2026-12-24');
  const [item] = await review();
  expect(item).toMatchObject({ kind: 'forgot_out', in: at('08:00').toISOString() });
  // The new out is tied to the open in by its punch_id, so the server can measure the time from
  // 08:00 and knows which question is answered.
  const out = { employee_id: rani, outlet_id: shop.outlet.id, punch_kind: 'out', punch_id: item.id };
  const answer = await correct({ kind: 'add', ...out, at: at(time, date).toISOString() });
  // For the accepted row the expected error is undefined, so one check serves refusals and
  // success.
  expect(answer.body?.error).toBe(refusal);
  if (refusal) return;
  expect(await day(rani)).toMatchObject([{ worked_minutes: 540, corrected_by: 'Ibu Uji', reason: 'Lupa' }]);
  expect(await review()).toEqual([]);
});

test('a break that nobody ended takes no afternoon from anybody: a manager hears of it, also by a report', async () => {
  const breaks = `/v1/outlets/${shop.outlet.id}/attendance-settings`;
  // Breaks are off unless the outlet has them on, and then break_start would be refused with
  // breaks_off.
  await shop.owner.patch(breaks, { has_breaks: true });
  const rani = await hire(server, shop, 'Rani', 'rani');
  go('09:00');
  await clock('rani', 'in');
  go('12:00');
  await clock('rani', 'break_start');
  // A second start four minutes later begins no new break. The item below still says 12:00.
  go('12:04');
  await clock('rani', 'break_start');
  go('18:00');
  const { body: left } = await clock('rani', 'out');
  // With the break still open nobody can say how long she worked, so the answer has no total and
  // says what is missing.
  expect([left.lacks_break, left.worked_minutes_today]).toEqual([true, undefined]);

  const [item] = await review();
  expect(item).toMatchObject({
    kind: 'half_break',
    punch_kind: 'break_start',
    at: at('12:00').toISOString(),
  });
  const about = { employee_id: rani, outlet_id: shop.outlet.id, punch_kind: 'break_end', punch_id: item.id };
  const end = (time: string) => correct({ kind: 'add', ...about, at: at(time).toISOString() });
  // The end has to lie between the start of the break at 12:00 and the leaving at 18:00. 11:00 and
  // 18:30 fall outside on either side, and neither refusal settles the question.
  expect((await end('11:00')).body.error).toBe('punch_before_break');
  expect((await end('18:30')).body.error).toBe('punch_after_out');

  const report = { client_event_id: randomUUID(), kind: 'attendance', employee_id: rani };
  await sendForm(server, till, '/v1/attendance/reports', { ...report, intended_kind: 'break_end' });
  // The report now comes first in the list, and its id is what the resolve route takes. The
  // punch_id of the half break would not do there.
  const [told] = await review();
  // Accepting the report writes the missing end at the hour the manager gives, 13:00, since the
  // report itself carries none.
  await shop.owner.post(`/v1/attendance/reports/${told.id}/resolve`, {
    client_event_id: randomUUID(),
    decision: 'accept',
    reason: 'Lupa',
    punch_kind: told.punch_kind,
    at: at('13:00').toISOString(),
  });
  // From 09:00 to 18:00 is 540 minutes, less the 60 of the break: 480.
  expect(await day(rani)).toMatchObject([{ worked_minutes: 480, break_minutes: 60, open_flags: [] }]);
  // 13:30 would be a possible time, so the refusal comes from the break having been ended through
  // the report. Both ways settle the same question.
  expect((await end('13:30')).body.error).toBe('already_settled');
  expect(await review()).toEqual([]);
});

test('a single punch is moved or taken away, and stays on the page of its day with who did it', async () => {
  const maya = await hire(server, shop, 'Maya', 'maya');
  await clock('maya', 'in');
  go('16:00');
  await clock('maya', 'out');
  // Reads the punches of the day rather than its sessions, because a punch that was taken away
  // drops out of the sessions and stays only here.
  const punchesThen = async () => {
    const query = `outlet_id=${shop.outlet.id}&from=2026-12-22&to=2026-12-22&employee_id=${maya}`;
    return (await shop.owner.get(`/v1/attendance/hours?${query}`)).body.employees[0].punches;
  };
  const [came, left] = await punchesThen();
  go('18:00');
  // Moves the leaving from 16:00 to 15:00 under the same id. No reason is given, so it gets the
  // default of the helper.
  await correct({ kind: 'retime', punch_id: left.id, at: at('15:00').toISOString() });
  await correct({ kind: 'void', punch_id: came.id, reason: 'Dobel' });
  expect(await punchesThen()).toMatchObject([
    { id: came.id, is_void: true, corrected_by: 'Ibu Uji', reason: 'Dobel' },
    { id: left.id, is_void: false, at: at('15:00').toISOString(), reason: 'Lupa' },
  ]);
  // The in no longer counts, so the out at 15:00 stands alone and its session has no beginning.
  expect(await day(maya)).toMatchObject([{ in: null, open_flags: ['out_without_in'] }]);
});

test('a report about yesterday ends the work of yesterday, and not that of today', async () => {
  const eko = await hire(server, shop, 'Eko', 'eko');
  go('08:00');
  await clock('eko', 'in');
  go('08:00', '2026-12-23');
  // He comes again on the 23rd without having left on the 22nd, so two stretches of work are open,
  // and the end has to go to the right one.
  await clock('eko', 'in');
  // The report is written on the 23rd and names no time. Only the manager's decision says which
  // day is meant.
  const report = {
    client_event_id: randomUUID(),
    kind: 'attendance',
    employee_id: eko,
    intended_kind: 'out',
  };
  await sendForm(server, till, '/v1/attendance/reports', report);
  const [item] = await review();
  // The time has no day, so at() places it on the 22nd. From 08:00 to 17:00 that is 540 minutes.
  const answer = await shop.owner.post(`/v1/attendance/reports/${item.id}/resolve`, {
    client_event_id: randomUUID(),
    decision: 'accept',
    reason: 'Listrik mati',
    punch_kind: 'out',
    at: at('17:00').toISOString(),
  });
  expect(answer.status).toBe(204);
  expect(await day(eko)).toMatchObject([{ worked_minutes: 540 }]);
  // Today's work goes on: its session still has no end and asks nothing.
  expect(await day(eko, '2026-12-23')).toMatchObject([{ out: null, open_flags: [] }]);
  // The one decision settles both the report and yesterday's missing end.
  expect(await review()).toEqual([]);
});

test('what no till sends is refused, and so is a till without the feature', async () => {
  await hire(server, shop, 'Rani', 'rani');
  const broken = { picture: new Uint8Array([0xff, 0xd8, 0xff, 0xe0, 1, 2, 3]) };
  // These run one after another while the module is still on, so each is refused for its own
  // reason: an unknown kind, a damaged picture, breaks that are off, a person's sign-in and a
  // device of another kind.
  const answers = [
    await clock('rani', 'lunch'),
    await clock('rani', 'in', broken),
    await clock('rani', 'break_start'),
    await punch(server, shop.owner, 'rani', 'in'),
    await punch(server, shop.device('cfd'), 'rani', 'in'),
  ];
  // Switched off only now. Before the first five, it could have hidden the reasons they are
  // refused for.
  shop.db.update(outlets, shop.outlet.id, { modules: [] });
  answers.push(await clock('rani', 'in'));
  expect(answers.map(({ status, body }) => [status, body.error])).toEqual([
    [400, 'invalid_request'],
    [422, 'invalid_image'],
    [409, 'breaks_off'],
    [403, 'wrong_bearer'],
    [403, 'wrong_bearer'],
    [409, 'module_off'],
  ]);
  // None of the six refusals may leave a row behind, also where the picture had already been sent.
  expect(shop.db.list(punches)).toEqual([]);
});

test('a face belongs to one person, and whoever has none taps their name', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  const budi = await hire(server, shop, 'Budi');
  // All five pictures show Rani, who already has a face on the list. The refusal names her and her
  // outlet, so that the person enrolling can see who it is.
  expect((await enrol(server, shop, budi, ['rani', 'rani', 'rani', 'rani', 'rani'])).body).toMatchObject({
    error: 'face_duplicate',
    details: { id: rani, name: 'Rani', outlet: 'Depok' },
  });
  // The third of the five is someone else, and one stranger is enough to refuse the whole set.
  expect((await enrol(server, shop, budi, ['eko', 'eko', 'maya', 'eko', 'eko'])).body.error).toBe(
    'faces_differ',
  );
  // The unclear picture is the second, and the answer counts from 1: still 2 is the one to take
  // again.
  expect((await enrol(server, shop, budi, ['eko', 'nobody', 'eko', 'eko', 'eko'])).body).toMatchObject({
    error: 'face_unclear',
    reason: 'too_dark',
    detail: { still: 2 },
  });
  // All three enrolments failed, so Budi still has no face and the name alone is enough.
  expect((await clock('eko', 'in', { employee_id: budi })).body).toMatchObject({
    employee: { name: 'Budi' },
  });
  // Rani has a face, so her name with another face isn't accepted. This punch comes straight from
  // the till, where she can still be asked to look at the camera; one that had waited would be
  // kept as unmatched.
  expect((await clock('eko', 'in', { employee_id: rani })).body.error).toBe('face_needed');
});

test('a forgotten face leaves the hours and no picture', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  await clock('rani', 'in');
  const report = { client_event_id: randomUUID(), kind: 'delete_face', employee_id: rani };
  await sendForm(server, till, '/v1/attendance/reports', report);
  const query = `outlet_id=${shop.outlet.id}&from=2026-12-22&to=2026-12-22&employee_id=${rani}`;
  const [{ punches: own }] = (await shop.owner.get(`/v1/attendance/hours?${query}`)).body.employees;
  // Asks for the same link each time, taken before the face is deleted. A link handed out earlier
  // must stop working too.
  const status = async () => (await fetch(own[0].photo_url)).status;
  expect(await status()).toBe(200);

  const [item] = await review();
  expect(item).toMatchObject({ kind: 'delete_face', name: 'Rani' });
  // A new id for each call, so the second is a second decision and gets already_settled, not the
  // stored answer to the first.
  const settle = () =>
    shop.owner.post(`/v1/attendance/reports/${item.id}/resolve`, {
      client_event_id: randomUUID(),
      decision: 'accept',
      reason: 'Diminta',
    });
  await settle();
  expect((await settle()).body.error).toBe('already_settled');
  // The picture of the clock-in is gone along with the enrolled face.
  expect(await status()).toBe(404);
  expect(await day(rani)).toHaveLength(1);
  // The session stays, but the camera no longer knows her: even someone who is in can't clock out
  // by face now.
  expect((await clock('rani', 'out')).body).toMatchObject({ status: 'not_recognised', reason: 'no_match' });
});

test('old pictures go by themselves, and their times stay', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  await clock('rani', 'in');
  const report = { client_event_id: randomUUID(), kind: 'attendance', employee_id: rani };
  await sendForm(server, till, '/v1/attendance/reports', { ...report, picture: pictureOf('rani') });
  // Punches first, then reports, one value each. The rows must remain with an empty picture; a
  // deleted row would shorten the list.
  const photos = () =>
    [...shop.db.list(punches), ...shop.db.list(staffReports)].map(({ picture }) => picture !== null);
  // The timer is told the time and the clock stays on 22 December, so the owner's sign-in still
  // holds for the question below. 20 March is 88 days later, and both pictures are still there.
  server.timer.run(at('07:00', '2027-03-20').toISOString());
  expect(photos()).toEqual([true, true]);
  // By 23 March it is 91 days, and both are gone. The session of the day is still counted.
  server.timer.run(at('07:00', '2027-03-23').toISOString());
  expect([photos(), (await day(rani)).length]).toEqual([[false, false], 1]);
});

test('hours are for whoever may see them, and people of other outlets keep their numbers', async () => {
  await hire(server, shop, 'Rani', 'rani');
  const cashier = await shop.staff('cashier');
  expect((await cashier.get('/v1/employees')).status).toBe(403);
  // The punch doesn't exist, yet the answer is 403: the right is checked before the punch is
  // looked for.
  expect((await correct({ kind: 'void', punch_id: randomUUID() }, cashier)).status).toBe(403);
  const tebet = shop.db.insert(outlets, {
    ...shop.db.get(outlets, shop.outlet.id),
    id: randomUUID(),
  });
  // Works only at the second outlet, while Rani belongs to the first. The manager may see that she
  // exists but not her number or picture, and may not rename her.
  const manager = await shop.staff('manager', { outlet_ids: [tebet.id] });
  const { employees } = (await manager.get('/v1/employees')).body;
  expect(employees).toMatchObject([{ name: 'Rani', restricted: true, photo_url: null }]);
  expect((await manager.patch(`/v1/employees/${employees[0].id}`, { name: 'Ani' })).status).toBe(403);
  await clock('rani', 'in');
  const days = `from=2026-12-22&to=2026-12-22&employee_id=${employees[0].id}`;
  const seenBy = async (who: Client, outlet_id: string) =>
    (await who.get(`/v1/attendance/hours?outlet_id=${outlet_id}&${days}`)).body.employees[0];
  expect((await seenBy(shop.owner, shop.outlet.id)).punches).toHaveLength(1);
  // Asked about their own outlet, the manager gets Rani with empty lists. The punch at the other
  // outlet doesn't show through.
  expect(await seenBy(manager, tebet.id)).toMatchObject({ sessions: [], punches: [] });
});

test('whoever serves at two outlets is offered for the list once, an owner who serves not at all', async () => {
  const { user } = await shop.staff('cashier', { display_name: 'Rani' });
  for (const outlet_id of [
    shop.outlet.id,
    shop.db.insert(outlets, { name: 'Depok', vertical: 'service' }).id,
  ]) {
    // At each outlet there is one row for Rani and one for the owner, linked to their accounts.
    // From these four rows and the accounts, only a single Rani may be offered.
    shop.db.insert(serviceStaff, { outlet_id, name: 'Rani', user_id: user.id } as never);
    shop.db.insert(serviceStaff, { outlet_id, name: 'Bu Wati', user_id: shop.owner.user.id } as never);
  }
  const { candidates } = (await shop.owner.get('/v1/employees')).body;
  expect(candidates).toMatchObject([{ name: 'Rani', user_id: user.id }]);
});

test('once one of those who only serve is on the list, the others are still offered', async () => {
  const { user } = await shop.staff('cashier', { display_name: 'Rani' });
  // Without a user_id the row belongs to nobody with an account, as with Andi and Candra.
  const serve = (name: string, user_id: string | null = null) =>
    shop.db.insert(serviceStaff, { outlet_id: shop.outlet.id, name, user_id } as never).id;
  // All three are created, though only the id of the first is needed afterwards.
  const [andi] = [serve('Andi'), serve('Candra'), serve('Rani', user.id)];
  const added = { client_event_id: randomUUID(), name: 'Andi', outlet_ids: [shop.outlet.id] };
  // Andi goes on the list by the service row alone, so the new employee has no account. If that
  // missing account counted as listed, Candra, who has none either, would no longer be offered.
  expect((await shop.owner.post('/v1/employees', { ...added, service_staff_id: andi })).status).toBe(200);
  const { candidates } = (await shop.owner.get('/v1/employees')).body;
  expect(candidates.map(({ name }: { name: string }) => name).sort()).toEqual(['Candra', 'Rani']);
});

test('who has left the team, or stands on the list twice, is marked for whoever keeps it', async () => {
  const [rani, budi] = [await shop.staff('cashier'), await shop.staff('cashier')];
  const list = async () =>
    (await shop.owner.get('/v1/employees')).body.employees.map(
      ({ name, link_warning }: { name: string; link_warning?: string }) => [name, link_warning],
    );
  const add = (name: string, link: object) =>
    shop.owner.post('/v1/employees', {
      client_event_id: randomUUID(),
      name,
      outlet_ids: [shop.outlet.id],
      ...link,
    });
  // Linked to no account at first, so A and B count as two people until the row is updated below.
  const serving = shop.db.insert(serviceStaff, { outlet_id: shop.outlet.id, name: 'Rani' } as never);
  await add('A', { user_id: rani.user.id });
  await add('B', { service_staff_id: serving.id });
  await add('C', { user_id: budi.user.id });
  await add('D', {});
  // Four different people, D with no link at all: none of them is marked.
  expect((await list()).filter(([, warning]: string[]) => warning)).toEqual([]);

  // The service row now belongs to A's account. A is linked to it directly and B through the
  // service row, so both turn out to be one person and both are marked.
  shop.db.update(serviceStaff, serving.id, { user_id: rani.user.id });
  shop.db.update(users, budi.user.id, { archived_at: new Date().toISOString() });
  expect(await list()).toEqual([
    ['A', 'double'],
    ['B', 'double'],
    ['C', 'gone'],
    ['D', undefined],
  ]);
  // C's account is archived and C has no hours on that day, so the page leaves C out. The two
  // doubles stay until someone sorts them out.
  const query = `outlet_id=${shop.outlet.id}&from=2026-12-22&to=2026-12-22`;
  const { employees } = (await shop.owner.get(`/v1/attendance/hours?${query}`)).body;
  expect(employees.map(({ name }: { name: string }) => name)).toEqual(['A', 'B', 'D']);
});

test('what a manager writes down counts, however soon after a tap: the hours between are asked about', async () => {
  const maya = await hire(server, shop, 'Maya', 'maya');
  go('09:00');
  await clock('maya', 'in');
  go('17:00');
  await clock('maya', 'out');
  const about = { employee_id: maya, outlet_id: shop.outlet.id };
  // The added in splits the day: the out of 17:00 now belongs to 11:30, and the stretch from 09:00
  // has lost its end.
  await correct({ kind: 'add', ...about, punch_kind: 'in', at: at('11:30').toISOString() });
  const [left] = await review();
  expect(left).toMatchObject({ kind: 'forgot_out', in: at('09:00').toISOString() });
  const leaving = { ...about, punch_kind: 'out', punch_id: left.id, at: at('10:00').toISOString() };
  await correct({ kind: 'add', ...leaving });
  // 09:00 to 10:00 is 60 minutes and 11:30 to 17:00 is 330. The time between the two is not
  // counted.
  expect((await day(maya)).map((one: { worked_minutes: number }) => one.worked_minutes)).toEqual([60, 330]);
});

test('after nine weeks nobody is asked about work of then, and it can still be corrected', async () => {
  const rani = await hire(server, shop, 'Rani', 'rani');
  await clock('rani', 'in');
  go('15:00');
  await clock('rani', 'out');
  // Day by day from 60 to 69, across the 63 days of nine weeks, so that an item which shows up on
  // one day only is caught. A day is 86,400,000 milliseconds.
  for (let days = 60; days < 70; days += 1) {
    vi.setSystemTime(at('10:00').getTime() + days * 86_400_000);
    // Nobody's sign-in lasts that long.
    shop.owner = shop.ownerElsewhere() as typeof shop.owner;
    expect(await review(), `${days} days later`).toEqual([]);
  }
  // The day is long past the questions, but its session still gives the id of its out, which is
  // all that a correction needs.
  const [{ out_punch_id: punch_id }] = await day(rani);
  await correct({ kind: 'retime', punch_id, at: at('14:00').toISOString() });
  expect(await day(rani)).toMatchObject([{ out: at('14:00').toISOString() }]);
});

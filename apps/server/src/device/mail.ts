import { createTransport } from 'nodemailer';
import type { Message } from '../core/sender.ts';

/** What doesn't leave this computer needs no encryption, and its server has no certificate to show. */
const HERE = ['localhost', '127.0.0.1', '[::1]'];
const SUBJECT_MAX = 120;
/** The start waits for it, step by step. Whoever sends sets a limit for all of them. */
const CHECK_MS = 8000;

/** What a text says first, down to its first stop. "Jl." in a name and "Bu." before one are none. */
function subjectOf(text: string): string {
  const [line = ''] = text.split('\n');
  const [sentence] = /^.{12,}?(?=((?<!\P{L}\p{L}{1,3})\.|[:!?])(\s|$)|[。：！？])/u.exec(line) ?? [line];
  return sentence.slice(0, SUBJECT_MAX);
}

/** Speaks with the mail server, and keeps its password to itself. */
export class Mail {
  readonly host: string;
  readonly from: string;
  readonly #transport;
  readonly #checking;

  /** Throws where the address can't be read, without quoting it. */
  constructor(address: string, givenFrom: string | undefined) {
    const { protocol, hostname, port, username, password, pathname, search, hash } = new URL(address);
    const isWhole = /^smtps?:$/.test(protocol) && hostname && pathname.length < 2 && !search && !hash;
    if (!isWhole) throw new Error('not the address of a mail server');
    const [user, pass] = [decodeURIComponent(username), decodeURIComponent(password)];
    this.host = hostname;
    this.from = givenFrom || user;
    const isSecure = protocol === 'smtps:';
    const isHere = HERE.includes(hostname);
    const server = {
      host: hostname.replace(/[[\]]/g, ''),
      port: Number(port) || (isSecure ? 465 : 587),
      secure: isSecure,
      requireTLS: !isSecure && !isHere,
      ignoreTLS: isHere,
      ...(user && { auth: { user, pass } }),
    };
    const safely = { from: this.from, disableFileAccess: true, disableUrlAccess: true };
    this.#transport = createTransport(server, safely);
    const limits = { connectionTimeout: CHECK_MS, greetingTimeout: CHECK_MS, socketTimeout: CHECK_MS };
    this.#checking = createTransport({ ...server, ...limits });
  }

  /** Signs in and leaves again. Rejects as `send` does. */
  async check(): Promise<void> {
    await this.#checking.verify();
  }

  /** Rejects with an error that has a `code`. */
  async send({ to, text }: Message, signal: AbortSignal): Promise<void> {
    // As text, an address with a comma would be two.
    const address = { name: '', address: to };
    await this.#transport.sendMail({ to: address, subject: subjectOf(text), text, signal });
  }
}

import { createHmac, randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';

/** Node has four threads for it, in which every sale waits for the disk, too. */
const MOST_AT_ONCE = 2;

type Line = (() => void)[];

/** Hashes passwords and PINs. `pepper` is a server secret that the data file doesn't hold. */
export class Hasher {
  private running = 0;
  private readonly passwordLine: Line = [];
  /** Whoever types a PIN doesn't stand behind all the strangers who try passwords. */
  private readonly pinLine: Line = [];
  private readonly lines = [this.passwordLine, this.pinLine];

  constructor(
    private readonly pinKey: Buffer,
    /** Work per hash, a power of two. Tests use little. */
    private readonly cost = 2 ** 15,
  ) {}

  readonly password = {
    hash: (password: string) => this.hash(password, this.passwordLine),
    matches: (password: string, hash: string | undefined) => this.matches(password, this.passwordLine, hash),
  };

  readonly pin = {
    hash: (pin: string) => this.hash(this.peppered(pin), this.pinLine),
    matches: (pin: string, hash: string | undefined) => this.matches(this.peppered(pin), this.pinLine, hash),
  };

  /** For long random secrets by which a row must be found: codes, and the keys of links. */
  findable(secret: string): string {
    return this.peppered(secret);
  }

  private peppered(secret: string): string {
    return createHmac('sha256', this.pinKey).update(secret).digest('base64');
  }

  private async hash(secret: string, line: Line, cost = this.cost, salt = randomBytes(16)): Promise<string> {
    const options: ScryptOptions = { N: cost, r: 8, p: 1, maxmem: 256 * cost * 8 };
    if (this.running < MOST_AT_ONCE) this.running++;
    else await new Promise<void>((go) => line.push(go));
    const key = await new Promise<Buffer>((resolve, reject) => {
      scrypt(secret, salt, 32, options, (error, made) => (error ? reject(error) : resolve(made)));
    }).finally(() => this.callNext());
    return `scrypt:${cost}:${salt.toString('base64')}:${key.toString('base64')}`;
  }

  /** The lines take turns, so that neither keeps the other out. */
  private callNext(): void {
    const go = this.lines
      .reverse()
      .find((line) => line.length > 0)
      ?.shift();
    if (go) go();
    else this.running--;
  }

  /** Works as long for someone who has no secret at all, so that the time tells nothing. */
  private async matches(secret: string, line: Line, hash = ''): Promise<boolean> {
    const [, cost, salt] = hash.split(':');
    const again = await this.hash(
      secret,
      line,
      Number(cost) || undefined,
      salt ? Buffer.from(salt, 'base64') : undefined,
    );
    return again.length === hash.length && timingSafeEqual(Buffer.from(again), Buffer.from(hash));
  }
}

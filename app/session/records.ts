import { readRecord } from '#/domain/json';
import { anything, type Reader, readAs, record, text } from '#/domain/read';
import { RememberedLogin, User } from '#/domain/records';
import { SchoolRecord } from '#/domain/school';
import { decrypt, encrypt } from '#/platform/encryption';
import { randomHex } from '#/platform/ids';
import { storage } from '#/platform/storage';
import { readState } from './session';

/** One random key per installation guards everything personal that the device keeps as a record. */
const recordKey = () => storage.getOrMake('RECORD_KEY', () => randomHex(32));

const sealed = async (record: object) => encrypt(JSON.stringify(record), await recordKey());

/** A record that the device keeps encrypted; one that cannot be read counts as absent. */
function keptRecord<T extends object>(name: string, reader: Reader<T>) {
  return {
    async read(): Promise<T | null> {
      const text = await storage.get(name);
      const key = text && (await recordKey().catch(() => ''));
      const kept = key && readRecord(await decrypt(text, key));
      return (kept && readAs(reader, kept, name)) || null;
    },
    write: (record: T) => storage.set({ [name]: sealed(record) }),
    remove: () => storage.remove(name),
  };
}

const draftName = (name: string) => `DRAFT:${readState(({ auth }) => auth.user.id)}:${name}`;

/** So many letters take a while to encrypt and to store. */
const LONG = 1000;
const LongText = record({ longText: text }, {});

/** The same with long texts: each is kept in a place of its own, and written there only once. */
function keptWithTexts<T extends object>(name: string, reader: Reader<T>) {
  const start = `LONG:${name}:`;
  const kept = keptRecord(name, anything as Reader<object>);
  let places = new Map<string, string>();
  const removeOthers = async () => {
    const needed = [...places.values()];
    await storage.remove(...(await storage.names(start)).filter((place) => !needed.includes(place)));
  };
  return {
    async read(): Promise<T | null> {
      const texts = new Map<string, string | undefined>();
      for (const place of await storage.names(start))
        texts.set(place, (await keptRecord(place, LongText).read())?.longText);
      const textAt = (_: string, value: unknown) =>
        typeof value === 'string' && value.startsWith(start) ? texts.get(value) : value;
      const found = JSON.parse(JSON.stringify(await kept.read()), textAt);
      return (found && readAs(reader, found, name)) || null;
    },
    async write(record: T) {
      const needed = new Map<string, string>();
      const placeOf = (_: string, value: unknown) => {
        if (typeof value !== 'string' || value.length < LONG) return value;
        needed.set(value, needed.get(value) ?? places.get(value) ?? start + randomHex(8));
        return needed.get(value);
      };
      const short = JSON.parse(JSON.stringify(record, placeOf));
      const added = [...needed].filter(([longText]) => !places.has(longText));
      for (const [longText, place] of added) await keptRecord(place, LongText).write({ longText });
      await kept.write(short);
      places = needed;
      if (added.length) await removeOthers();
    },
    async remove() {
      places = new Map();
      await kept.remove();
      await removeOthers();
    },
  };
}

/** What the user has written and the school does not have yet. Nobody else who uses the device gets to see it. */
export const keptDraft = <T extends object>(name: string, reader: Reader<T>) => keptWithTexts(draftName(name), reader);
export const hasDrafts = async () => (await storage.names(draftName(''))).length > 0;
/** All drafts of the user whose names begin like this. */
export async function keptDrafts<T extends object>(start: string, reader: Reader<T>) {
  const names = await storage.names(draftName(start));
  return names.map((name) => ({ name, ...keptWithTexts(name, reader) }));
}

export const keptSchool = keptRecord('SCHOOL_INFO', SchoolRecord);
export const keptUser = keptRecord('LOGIN_AUTH', User);
export const keptLogin = keptRecord('USER_LOGIN_INFO', RememberedLogin);

import { parseJson } from '#/domain/json';
import { anything, type Reader, readAs, record, text } from '#/domain/read';
import { RememberedLogin, User } from '#/domain/records';
import { SchoolRecord } from '#/domain/school';
import { decrypt, encrypt } from '#/platform/encryption';
import { randomHex } from '#/platform/ids';
import { storage } from '#/platform/storage';
import { readState } from './session';

/** One random key per installation encrypts all stored records. */
const recordKey = () => storage.getOrCreate('RECORD_KEY', () => randomHex(32));

const encryptRecord = async (record: object) => encrypt(JSON.stringify(record), await recordKey());

/** A record that is stored encrypted; one that can't be read counts as missing. */
function storedRecord<T extends object>(name: string, reader: Reader<T>) {
  return {
    async read(): Promise<T | null> {
      const text = await storage.get(name);
      const key = text && (await recordKey().catch(() => ''));
      const stored = key && parseJson(await decrypt(text, key));
      return (stored && readAs(reader, stored, name)) || null;
    },
    write: (record: T) => storage.set({ [name]: encryptRecord(record) }),
    remove: () => storage.remove(name),
  };
}

/** Drafts of the first school are named as by versions of the app that did not tell schools apart. */
function draftName(name: string) {
  const { user, schoolConfig } = readState(({ auth }) => auth);
  const { school, firstSchool = school?.code } = schoolConfig;
  const owner = school?.code === firstSchool ? user.id : `${user.id}@${school?.code}`;
  return `DRAFT:${owner}:${name}`;
}

/** From this length on, a text is slow to encrypt and to store. */
const LONG_TEXT_LENGTH = 1000;
const LongText = record({ longText: text }, {});

/** The same for records with long texts: each of these is stored under a key of its own, and written only once. */
function storedWithTexts<T extends object>(name: string, reader: Reader<T>) {
  const prefix = `LONG:${name}:`;
  const main = storedRecord(name, anything as Reader<object>);
  /** the keys of the stored long texts, by text */
  let keys = new Map<string, string>();
  const removeUnused = async () => {
    const used = [...keys.values()];
    await storage.remove(...(await storage.names(prefix)).filter((key) => !used.includes(key)));
  };
  return {
    async read(): Promise<T | null> {
      const texts = new Map<string, string | undefined>();
      for (const key of await storage.names(prefix))
        texts.set(key, (await storedRecord(key, LongText).read())?.longText);
      const keyToText = (_: string, value: unknown) =>
        typeof value === 'string' && value.startsWith(prefix) ? texts.get(value) : value;
      const record = JSON.parse(JSON.stringify(await main.read()), keyToText);
      return (record && readAs(reader, record, name)) || null;
    },
    async write(record: T) {
      const newKeys = new Map<string, string>();
      const textToKey = (_: string, value: unknown) => {
        if (typeof value !== 'string' || value.length < LONG_TEXT_LENGTH) return value;
        newKeys.set(value, newKeys.get(value) ?? keys.get(value) ?? prefix + randomHex(8));
        return newKeys.get(value);
      };
      const withKeys = JSON.parse(JSON.stringify(record, textToKey));
      const added = [...newKeys].filter(([longText]) => !keys.has(longText));
      for (const [longText, key] of added) await storedRecord(key, LongText).write({ longText });
      await main.write(withKeys);
      keys = newKeys;
      if (added.length) await removeUnused();
    },
    async remove() {
      keys = new Map();
      await main.remove();
      await removeUnused();
    },
  };
}

/** What the user has written and the server does not have yet. The key contains the user's id and school. */
export const storedDraft = <T extends object>(name: string, reader: Reader<T>) =>
  storedWithTexts(draftName(name), reader);
export const hasDrafts = async () => (await storage.names(draftName(''))).length > 0;
/** All drafts of the user whose names have this prefix. */
export async function storedDrafts<T extends object>(prefix: string, reader: Reader<T>) {
  const names = await storage.names(draftName(prefix));
  return names.map((name) => ({ name, ...storedWithTexts(name, reader) }));
}

export const storedSchool = storedRecord('SCHOOL_INFO', SchoolRecord);
export const storedUser = storedRecord('LOGIN_AUTH', User);
export const storedLogin = storedRecord('USER_LOGIN_INFO', RememberedLogin);

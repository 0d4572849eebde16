import { readRecord } from '#/domain/json';
import { type Reader, readAs } from '#/domain/read';
import { RememberedLogin, User } from '#/domain/records';
import { SchoolRecord } from '#/domain/school';
import { randomHex } from '#/platform/ids';
import { seal, unseal } from '#/platform/seal';
import { storage } from '#/platform/storage';
import { select } from './session';

/** One random key per installation guards everything personal that the device keeps as a record. */
const recordKey = () => storage.getOrMake('RECORD_KEY', () => randomHex(32));

const sealed = async (record: object) => seal(JSON.stringify(record), await recordKey());

/** A record that the device keeps encrypted; one that cannot be read counts as absent. */
function keptRecord<T extends object>(name: string, reader: Reader<T>) {
  return {
    async read(): Promise<T | null> {
      const text = await storage.get(name);
      const key = text && (await recordKey().catch(() => ''));
      const kept = key && readRecord(await unseal(text, key));
      return (kept && readAs(reader, kept, name)) || null;
    },
    write: (record: T) => storage.set({ [name]: sealed(record) }),
    remove: () => storage.remove(name),
  };
}

const draftName = (name: string) => `DRAFT:${select(({ auth }) => auth.user.id)}:${name}`;
/** What the user has written and the school does not have yet. Nobody else who uses the device gets to see it. */
export const keptDraft = <T extends object>(name: string, reader: Reader<T>) => keptRecord(draftName(name), reader);
export const hasDrafts = async () => (await storage.names(draftName(''))).length > 0;
/** All drafts of the user whose names begin like this. */
export async function keptDrafts<T extends object>(start: string, reader: Reader<T>) {
  const names = await storage.names(draftName(start));
  return names.map((name) => ({ name, ...keptRecord(name, reader) }));
}

export const keptSchool = keptRecord('SCHOOL_INFO', SchoolRecord);
export const keptUser = keptRecord('LOGIN_AUTH', User);
export const keptLogin = keptRecord('USER_LOGIN_INFO', RememberedLogin);

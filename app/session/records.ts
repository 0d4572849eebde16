import { readRecord } from '#/domain/json';
import type { RememberedLogin } from '#/domain/records';
import type { SchoolRecord } from '#/domain/school';
import { randomHex, seal, unseal } from '#/platform/cipher';
import { storage } from '#/platform/storage';

/** One random key per installation guards everything personal that the device keeps as a record. */
const recordKey = () => storage.getOrMake('RECORD_KEY', () => randomHex(32));

/** A record that the device keeps encrypted; one that cannot be read counts as absent. */
function keptRecord<T extends object>(name: string) {
  return {
    async read(): Promise<T | null> {
      const text = await storage.get(name);
      const key = text && (await recordKey().catch(() => ''));
      return key ? ((readRecord(unseal(text, key)) as T | undefined) ?? null) : null;
    },
    async write(record: T) {
      const text = seal(JSON.stringify(record), await recordKey());
      if (text) await storage.set({ [name]: text });
    },
    remove: () => storage.remove(name),
  };
}

export const keptSchool = keptRecord<SchoolRecord>('SCHOOL_INFO');
export const keptUser = keptRecord<{ id: string } & Record<string, unknown>>('LOGIN_AUTH');
export const keptLogin = keptRecord<RememberedLogin>('USER_LOGIN_INFO');

import { record, text } from '#/domain/read';
import { type Fields, service } from '../../endpoint';
import { getApiPrefix } from '../../prefix';

const qm = service('qmApi', 'qm');

/** Where the object store takes a file, and the signature that opens it. */
const UploadPermit = record(
  { host: text, dir: text, fileName: text, bucketName: text, accessid: text, policy: text, signature: text },
  {},
);

/** Files that go with forms, in the object store. */
export const fileApi = {
  generateSignUpload: qm.post<{ suffix: string }>('oss/generateSignUpload').gives(UploadPermit),
  /** registers a file of the object store; the answer is the attachment's id */
  oss: qm.post<Fields>('oss/').gives(text),
  /** no request, but the address of a picture */
  ossSeeSignUrl: (url: string) =>
    // Only what would end the field is encoded: the server expects the rest as it is.
    `${getApiPrefix('qmApi_common') ?? ''}oss/seeSignUrl?url=${url.replace(/[&#]/g, encodeURIComponent)}`,
};

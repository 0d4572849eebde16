import { type ReactNode, useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { AgreementAlertModal } from '#/components';
import { storage } from '#/platform/storage';

const FLAG = 'USER_AGREEMENT_CHECKED';

/** Holds the whole app back until the user has agreed to the privacy policy. */
export function AppPrivacyContainer({ children }: { children: ReactNode }) {
  const [agreement, setAgreement] = useState<'unknown' | 'open' | 'settled'>(
    // Android's app stores ask before the installation.
    Platform.OS === 'android' ? 'settled' : 'unknown',
  );
  useEffect(() => {
    if (Platform.OS === 'android') void storage.set({ [FLAG]: '1' });
    else
      void storage
        .get(FLAG)
        .catch(() => null)
        .then((flag) => setAgreement(flag === '1' ? 'settled' : 'open'));
  }, []);
  const onAgree = () => {
    setAgreement('settled');
    void storage.set({ [FLAG]: '1' });
  };
  return (
    <>
      {agreement === 'settled' && children}
      {agreement === 'open' && <AgreementAlertModal onAgree={onAgree} />}
    </>
  );
}

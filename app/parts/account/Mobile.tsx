import { CleanField } from './Field';

type MobileProps = {
  placeholder?: string;
  /** shows a number that can't be changed here */
  disable?: boolean;
  defaultValue?: string;
  onChange?: (text: string) => void;
};

export const Mobile = ({ placeholder = '请输入手机号', ...rest }: MobileProps) => (
  <CleanField icon="mobile" keyboardType="number-pad" placeholder={placeholder} {...rest} />
);

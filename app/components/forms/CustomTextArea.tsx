import { CustomInput, type CustomInputProps } from './CustomInput';

/** A text of several lines. */
export const CustomTextArea = ({ height = 100, ...rest }: CustomInputProps) => (
  <CustomInput multiline height={height} {...rest} />
);

import { type DescMessage, isFieldSet, type Message } from '@bufbuild/protobuf';

/** A message as a text for logs: each field that is set on a line of its own. */
export function messageText(schema: DescMessage, message: Message, indent = ''): string {
  const values = message as unknown as Record<string, unknown>;
  return schema.fields
    .filter((field) => isFieldSet(message, field))
    .flatMap((field) =>
      [values[field.localName]]
        .flat()
        .map((value) =>
          field.message
            ? `${indent}${field.name}: {\n${messageText(field.message, value as Message, `${indent}  `)}${indent}}\n`
            : `${indent}${field.name}: ${value}\n`,
        ),
    )
    .join('');
}

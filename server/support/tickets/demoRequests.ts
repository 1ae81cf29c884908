/**
 * Holds the wording of the demo tickets as one block of text, a request per line, and turns it
 * into objects once, when the module loads. `addTicket` in the demo takes them by remainder, so
 * sixty tickets use the seventeen lines three times each and the first nine a fourth time. The
 * order of the lines therefore decides which ticket gets which text.
 */
type Request = {
  /** Its place in the demo's list of categories. */
  category: number
  /**
   * Becomes the ticket's subject as it stands; nothing here checks its length.
   */
  asunto: string
  /**
   * The customer's own words on opening the ticket, so the answer has to fit them.
   */
  descripcion: string
  /**
   * Sent in the agent's name at 0.3 of the ticket's span. A ticket in state `nuevo` goes without
   * it, and without the thanks.
   */
  answer: string
  /** What the customer wrote back. */
  thanks: string
  /**
   * Stored on the ticket only when it is `cerrado`, and then also quoted in the history after
   * "cerró el ticket:". In other states it is left out.
   */
  resolution: string
}

/**
 * Six fields a line, in the order of the type, parted by a bar with one space on either side; a
 * field must not contain that sequence itself, or the rest of the line shifts by one. The newest
 * demo ticket has index 59 and so takes the ninth line (59 % 17 = 8), the terminal that switches
 * off, and gets the picture of a terminal attached. A line added or removed before it, or even at
 * the end, gives that ticket another text.
 */
const TEXTS = `
1 | La impresora de la caja 2 no imprime boletas | No responde desde ayer por la tarde. Ya la reiniciamos dos veces y cambiamos el rollo. | Parece el cabezal. Un técnico pasa mañana entre las 10 y las 12 con un repuesto. | Perfecto, lo esperamos. Pregunte por la encargada de turno. | Se cambió el cabezal de la impresora.
2 | Recibimos dos veces la factura de este mes | Las dos tienen el mismo monto y la misma fecha. ¿Cuál pagamos? | Paguen la primera. Hoy emitimos la nota de crédito de la segunda; disculpen la confusión. | Gracias, ya la vimos en el portal. | Se anuló la factura duplicada con una nota de crédito.
3 | La recepcionista nueva no puede entrar al portal | Le llegó el correo con la contraseña, pero dice que no coincide. | Le enviamos una nueva. Conviene copiarla completa, sin el espacio del final. | Era el espacio. Ya entró. | Se entregó una contraseña nueva y pudo entrar.
3 | Quitar el acceso de una persona que ya no trabaja aquí | Dejó la empresa el viernes. Nos preocupa que todavía vea las facturas. | Su cuenta quedó desactivada hace unos minutos y sus sesiones, cerradas. | Muchas gracias por la rapidez. | Cuenta desactivada el mismo día.
4 | Retiro del equipo antiguo | Quedó guardado en la bodega desde el recambio. ¿Cuándo pueden pasar a buscarlo? | El jueves entre las 15 y las 18 horas. Por favor tengan a mano el cargador. | Queda en recepción con el cargador. | Equipo retirado, con su cargador.
2 | La liquidación no coincide con las ventas del sábado | Según nuestro cierre faltan tres ventas con tarjeta de débito. | Esas ventas se abonaron el lunes, porque se hicieron después de las 23 horas. Adjuntamos el detalle. | Ahora sí cuadra, gracias. | Las ventas se abonaron el día hábil siguiente.
1 | Sin conexión en el mesón del segundo piso | El lector pierde la señal cada media hora y hay que reiniciarlo. | Vemos mucha interferencia en ese canal. Lo cambiamos a distancia; avísennos si se repite. | Lleva toda la tarde sin caerse. | Se cambió el canal de la red inalámbrica.
4 | No llegaron los rollos de papel del pedido | Pedimos cuatro cajas el lunes y solo llegó una. | Las otras tres salieron hoy de la bodega y llegan mañana antes del mediodía. | Llegaron recién, todo en orden. | Se despacharon las tres cajas pendientes.
1 | El terminal se apaga al desconectarlo del cargador | Alcanza a cobrar una o dos ventas y se apaga solo. | Es la batería. Les dejamos otra en la visita del jueves; mientras tanto úsenlo conectado. | Ok, lo dejamos fijo en la caja. | Se reemplazó la batería del terminal.
1 | La pantalla táctil no responde en una esquina | Justo donde está el botón de confirmar. Hay que apretar varias veces. | Prueben calibrarla desde Ajustes. Si sigue igual, les llevamos otro equipo el miércoles. | La calibramos y mejoró, pero no del todo. | Se cambió el terminal completo.
2 | Necesitamos las facturas a nombre de la nueva razón social | Cambió en octubre. El RUT es el mismo. | Actualizamos los datos. La próxima factura ya saldrá con el nombre nuevo. | Excelente. | Razón social actualizada en la ficha de la empresa.
1 | Propinas que no aparecen en el cierre | El cliente la agrega en el terminal, pero el informe de la noche no la suma. | Faltaba activar esa columna en el informe. El cierre de hoy ya la incluye. | Salió bien, gracias. | Se activó la columna de propinas en el cierre.
4 | Cambiar la dirección de despacho | Nos mudamos a la vuelta de la esquina, misma comuna. | Listo. Los dos pedidos en camino también van a la dirección nueva. | Gracias. | Dirección de despacho actualizada.
1 | El lector de chip rechaza tarjetas nuevas | Con las antiguas funciona. Las nuevas solo pasan acercándolas. | Hay una actualización que lo corrige. La instalamos esta noche, después del cierre. | Esta mañana pasaron todas. | Se instaló la actualización del lector.
3 | ¿Cómo agrego a nuestra contadora? | Solo tendría que ver facturas y cotizaciones. | En Administración, Usuarios, con el rol "Finanzas": ve los documentos y nada más. | Era más fácil de lo que pensaba. | Se explicó cómo crear el usuario con el rol Finanzas.
1 | El cajón de dinero no se abre al cobrar | Se abre con la llave, pero no al terminar la venta. | El cable del cajón va a la impresora, no al terminal. ¿Pueden revisar si está suelto? | Estaba suelto. Ya funciona. | El cable del cajón estaba desconectado.
2 | Pagamos la factura y sigue pendiente | La transferencia se hizo el martes. Podemos enviar el comprobante. | Encontramos el pago: venía sin número de factura. Ya figura como pagada. | Perfecto, la próxima vez lo escribimos. | Pago asociado a su factura.`

/**
 * The text starts with a line break. Without `trim` the first line would be empty and become a
 * request with category 0 and no subject. An empty line in the middle would do the same.
 */
export const REQUESTS: Request[] = TEXTS.trim()
  .split('\n')
  .map(line => {
    // The cast only promises six parts, it doesn't count them: a line with five compiles and
    // leaves `resolution` undefined.
    const [category, asunto, descripcion, answer, thanks, resolution] = line.split(' | ') as [
      string,
      string,
      string,
      string,
      string,
      string,
    ]
    // The number has to be an id the demo creates: "3" becomes 3, the third category, Acceso. As
    // text it would not fit the type of `categoria_id`.
    return { category: Number(category), asunto, descripcion, answer, thanks, resolution }
  })

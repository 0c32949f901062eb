#pragma once
// State letters of records and their texts. "largo" turns the letter into the text, "corto" the text into the
// letter; both ignore case and give an empty result for what they do not know.

QString estado_presupuesto_largo(const QString& letra);
QString estado_presupuesto_corto(const QString& texto);
QString estado_orden_trabajo_largo(const QString& letra);
QString estado_orden_trabajo_corto(const QString& texto);
QString estado_factura_albaran_largo(bool es_albaran, const QString& letra);
QString estado_factura_albaran_corto(const QString& texto);
QString estado_recibo_largo(const QString& letra);
QString estado_recibo_corto(const QString& texto);
QString estado_pago_largo(const QString& letra);
QString estado_pago_corto(const QString& texto);
QString estado_pedido_largo(const QString& letra);
QString estado_pedido_corto(const QString& texto);
QString estado_parte_largo(const QString& letra);
QString tipo_parte_largo(int fase);
QString tipo_movimiento_largo(const QString& letra);
QString tipo_movimiento_corto(const QString& texto);
